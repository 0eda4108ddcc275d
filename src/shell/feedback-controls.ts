import { allowMultipleToast } from 'vant'
import 'vant/es/toast/style/index'

// A toast must not take the place of the loading mask, nor close it.
allowMultipleToast()

export { showLoadingToast, showToast } from 'vant'
