import { posted } from './endpoint'

/** The stand-in for the payment apps, where a browser can't start them. It is no part of the mall. */
export const paymentAppApi = {
  /** `order`: the mall's text for the payment app, which names the order to pay. */
  confirm: posted<{ order: string }, null>('payment-app/confirm'),
}
