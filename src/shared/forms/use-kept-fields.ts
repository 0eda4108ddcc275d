import { type Ref, watch } from 'vue'
import { isLogin, session } from '@/session/session'
import { formatAddress } from '@/shell/address'
import { publicQuery } from '@/shell/stack'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { useKeptChoices } from './use-kept-choices'

/**
 * Keeps what was typed in some fields (`keys`) for a reload of the page: phones with little memory reload it when the camera
 * opens. `refills`: also fills them with what was sent last, since the mall doesn't return a refused form. Returns the
 * values that it has `restored` after a reload, and `noteSent`: call it when the form was sent, for `refills`.
 */
export function useKeptFields<Values extends object>(
  values: Ref<Values>,
  keys: () => (keyof Values)[],
  { refills = false }: { refills?: boolean } = {},
) {
  const { path, query, pageWindow, onSent } = usePage()
  const { former, keep } = useKeptChoices<Partial<Values>>(
    'form_fields',
    // The page's address without private values. In the same browser tab, another merchant may open the same settings.
    `${session.mchId.get() ?? ''}${formatAddress(path, publicQuery(query, pageWindow))}`,
  )
  /** What was last sent from each form, by the page's path. */
  const lastSent = stored<Record<string, Partial<Values>>>('sent_forms')
  const pick = (wanted: (keyof Values)[]) =>
    Object.fromEntries(wanted.map(key => [key, values.value[key]])) as Partial<Values>

  /** The values before the member typed. Unchanged fields aren't kept, since the mall may have newer values. */
  let filled: Partial<Values>
  const noteFilled = () => (filled = JSON.parse(JSON.stringify(values.value)))
  const isTyped = (key: keyof Values) => JSON.stringify(values.value[key]) !== JSON.stringify(filled[key])
  const keepTyped = () => keep(pick(keys().filter(isTyped)))

  noteFilled()
  // After a login has expired, somebody else may hold the phone.
  Object.assign(values.value, refills && isLogin() && lastSent.get()?.[path], former)
  watch(values, keepTyped, { deep: true })
  // The mall has what stands in the form, so none of it counts as typed any more.
  onSent(() => {
    noteFilled()
    keepTyped()
  })
  return {
    restored: Object.values(former ?? {}),
    noteSent: () => refills && lastSent.set({ ...lastSent.get(), [path]: pick(keys()) }),
  }
}
