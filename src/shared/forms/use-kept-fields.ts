import { type Ref, watch } from 'vue'
import { formatAddress } from '@/shell/address'
import { publicQuery } from '@/shell/stack'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { useKeptChoices } from './use-kept-choices'

/**
 * Fills a form's harmless fields (`keys`) with what was typed before the page reloaded: phones with little memory reload
 * it when the camera opens. `refills`: also with what was sent last, for forms that the mall refuses without returning
 * them. Returns what notes that the form was sent.
 */
export function useKeptFields<Values extends object>(
  values: Ref<Values>,
  keys: () => (keyof Values)[],
  refills: boolean,
) {
  const { path, query, window, onSent } = usePage()
  const { former, keep } = useKeptChoices<Partial<Values>>(
    'form_fields',
    formatAddress(path, publicQuery(query, window)),
  )
  const lastSent = stored<Record<string, Partial<Values>>>('sent_forms')
  const pick = (wanted: (keyof Values)[]) =>
    Object.fromEntries(wanted.map(key => [key, values.value[key]])) as Partial<Values>

  /** The values that the member hasn't changed: those aren't kept, since the mall may have newer ones. */
  let filled: Partial<Values>
  const noteFilled = () => (filled = JSON.parse(JSON.stringify(values.value)))
  const isTyped = (key: keyof Values) => JSON.stringify(values.value[key]) !== JSON.stringify(filled[key])
  const keepTyped = () => keep(pick(keys().filter(isTyped)))

  noteFilled()
  Object.assign(values.value, refills && lastSent.get()?.[path], former)
  watch(values, keepTyped, { deep: true })
  onSent(() => {
    noteFilled()
    keepTyped()
  })
  return () => refills && lastSent.set({ ...lastSent.get(), [path]: pick(keys()) })
}
