import { endpoint, type Word } from './endpoint'

/** How far a parcel has come, as its courier tells it. */
export interface LogisticsTrace {
  express: {
    /** The state in words. */
    status: Word
    list: {
      State: number | string
      /** False: the courier can't say. */
      Success: boolean
      Traces: { AcceptTime: string; AcceptStation: string }[]
      LogisticCode: string
      ShipperCode: string
    }
  }
  order: { express: string; express_no: string }
}

export const expressApi = {
  trace: endpoint<{ express_no: string; express_code: string; express?: string; mobile?: string }, LogisticsTrace>(
    'api/express/query',
  ),
}
