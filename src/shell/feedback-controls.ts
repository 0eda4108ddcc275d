import { allowMultipleToast, setToastDefaultOptions, type ToastOptions } from 'vant'
import 'vant/es/toast/style/index'
import './pieces.css'
import './feedback-controls.css'

// A toast must not replace the loading mask, nor close it.
allowMultipleToast()

// Screen readers read it as a message, not as a dialog without a name.
setToastDefaultOptions({ role: 'alert', tabindex: -1 } as ToastOptions)

export { showLoadingToast, showToast } from 'vant'
