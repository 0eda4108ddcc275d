import { confirm } from '@/shell/feedback'

export const stateOf = (status: number) =>
  ({ 101: '直播中', 105: '直播中', 102: '未开始', 103: '看回放', 107: '已过期' })[status]

/** These lives can only be watched in the messaging app. */
export const tellWhere = () => confirm({ title: '提示', text: '请前往小程序端观看直播', cancel: false })
