import { posted } from './endpoint'

/** Posters that members share. */
export const posterApi = {
  /** Counts a visitor who has scanned a poster. */
  countScan: posted<{ id: number | string }, null>('api/user/scan-code-num'),
}
