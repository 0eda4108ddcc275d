import { endpoint } from './endpoint'

/** Posters that members share. */
export const poster = {
  /** Counts a shopper who came by one. */
  scan_code_num: endpoint<{ id: number | string }, null>('api/user/scan-code-num'),
}
