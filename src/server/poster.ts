import { endpoint } from './endpoint'

/** Posters that members share. */
export const posterApi = {
  /** Counts a visitor who has scanned a poster. */
  countScan: endpoint<{ id: number | string }, null>('api/user/scan-code-num'),
}
