import 'vant/es/image-preview/style/index'

export { ImagePreview as default } from 'vant'
