import { endpoint } from './endpoint'

/** Posters that members share. */
export const posterApi = {
  /** Counts a shopper who came by one. */
  countScan: endpoint<{ id: number | string }, null>('api/user/scan-code-num'),
}
