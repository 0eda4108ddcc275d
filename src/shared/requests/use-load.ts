import { reactive, shallowRef } from 'vue'
import { Refused } from '@/session/request'
import { isLogin } from '@/session/session'
import { usePage } from '@/shell/use-page'

export interface Loading<Data> {
  data: Data | undefined
  loading: boolean
  /** Why there is nothing to show; empty while all is well. */
  failure: string
  /** Asks again. The newest question wins, whatever arrives late. */
  reload: () => Promise<void>
}

export const reasonOf = (error: unknown) => {
  if (!(error instanceof Refused)) return '网络不给力，请稍后再试~'
  return error.code === -1 ? '登录后才能查看' : error.msg || '出错啦~'
}

/** One record of the page: asked for at once, its failure shown in its place, and asked for again after a login. */
export function useLoad<Data>(ask: () => Promise<Data>): Loading<Data> {
  const { onShow } = usePage()
  const data = shallowRef<Data>()
  let round = 0
  let lacksLogin = false

  const state = reactive({
    data,
    loading: false,
    failure: '',
    async reload() {
      const mine = ++round
      state.loading = true
      state.failure = ''
      lacksLogin = false
      try {
        const answer = await ask()
        if (mine === round) data.value = answer
      } catch (error) {
        if (mine !== round) return
        state.failure = reasonOf(error)
        lacksLogin = error instanceof Refused && error.code === -1
        if (!(error instanceof Refused) && import.meta.env.DEV) console.warn(error)
      } finally {
        if (mine === round) state.loading = false
      }
    },
  }) as Loading<Data>

  void state.reload()
  onShow(() => lacksLogin && isLogin() && void state.reload())
  return state
}
