import { endpoint } from './endpoint'

/** Money back for whoever brings three friends. */
export const rebate = {
  share: endpoint<{ item_id: number }, null>('plugin/rebate/api/index/share'),
}
