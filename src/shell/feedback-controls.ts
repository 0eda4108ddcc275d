import { allowMultipleToast, setToastDefaultOptions, type ToastOptions } from 'vant'
import 'vant/es/toast/style/index'
import './pieces.css'
import './feedback-controls.css'

// A toast must not take the place of the loading mask, nor close it.
allowMultipleToast()

// Read out as a message; they would count as dialogs without a name.
setToastDefaultOptions({ role: 'alert', tabindex: -1 } as ToastOptions)

export { showLoadingToast, showToast } from 'vant'
