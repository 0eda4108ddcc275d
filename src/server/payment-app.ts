import { endpoint } from './endpoint'

/** The stand-in for the payment apps, where a browser can't start them. It is no part of the mall. */
export const paymentAppApi = {
  /** Pays what the mall's order text or package names. */
  confirm: endpoint<{ order: string }, null>('payment-app/confirm'),
}
