import { ChainStatus } from '@/server/chain'

/** Says why nothing can be ordered in a chain that isn't running. */
export const inactiveText = (status: number) => (status === ChainStatus.ended ? '已结束' : '未开始')
