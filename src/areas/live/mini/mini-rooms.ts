import { MiniRoomStatus } from '@/server/live'
import { confirm } from '@/shell/feedback'

export const stateOf = (status: number) =>
  ({
    [MiniRoomStatus.running]: '直播中',
    [MiniRoomStatus.alsoRunning]: '直播中',
    [MiniRoomStatus.announced]: '未开始',
    [MiniRoomStatus.recorded]: '看回放',
    [MiniRoomStatus.expired]: '已过期',
  })[status]

/** Tells the member that these lives can only be watched in the mall's mini program. */
export const tellWhereToWatch = () => confirm({ title: '提示', text: '请前往小程序端观看直播', cancel: false })
