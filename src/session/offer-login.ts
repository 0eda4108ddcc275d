import { confirm } from '@/shell/feedback'

/** Asks a visitor whether they want to log in. */
export const offerLogin = () =>
  confirm({ title: '提示', text: '您还未登录，去登录吧~', confirm: '去登录', cancel: '再逛会' })
