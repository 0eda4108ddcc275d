import { endpoint, type TextCode } from './endpoint'

/** How far a parcel is. */
export const ParcelState = { shipped: 0, onTheWay: 1, delivering: 2, arrived: 3 } as const

/** The tracking data of a parcel, from its courier. */
export interface LogisticsTrace {
  express: {
    /** The state as text. */
    status: TextCode
    list: {
      /** A `ParcelState`, also as text. */
      State: number | string
      /** False when the courier has no data. */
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
