import { computed, ref, shallowRef, watch } from 'vue'
import type { Address } from '@/server/address'
import { get, tell } from '@/session/request'
import { userApi } from '@/server/user'
import { isFinalNo } from '@/shared/requests/is-final-no'
import { refusals } from '@/shell/changes'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** The id of the address that was chosen, or just added, for a form that waits for it. */
export const formAddressId = storedInTab<number>('form_address_id')
/** The same for forms that take the whole address. */
export const pickerAddress = storedInTab<Address>('picker_address')

/**
 * Where a form sends its goods: to the address chosen for it, else to the member's usual one, which is null when they
 * have none. The choice stays for the next form until something was sent, unless the mall refuses that address.
 */
export function useDeliveryAddress(usual: () => Address | null | undefined, isRefused: () => boolean = () => false) {
  const { isOnTop, onShow, onUnload, choose } = usePage()
  /** 0: none was chosen. */
  const id = ref(formAddressId.get() || 0)
  const chosen = shallowRef<Address>()

  async function findChosen() {
    const wanted = (id.value = formAddressId.get() || 0)
    if (!wanted) return
    try {
      const found = await get(userApi.address, { id: wanted })
      if (id.value !== wanted) return
      if (found && 'id' in found) return void (chosen.value = found)
      formAddressId.remove()
    } catch (error) {
      if (id.value !== wanted) return
      if (isFinalNo(error)) formAddressId.remove()
      // The form goes on showing it: only a refusal says that it is gone.
      else if (chosen.value?.id === wanted) return
      else tell(error)
    }
    // Goods go where the form says: an address that it can't show counts as none.
    id.value = 0
  }
  onShow(findChosen)
  // It may have been deleted on another phone.
  watch(refusals, () => isOnTop() && void findChosen())
  onUnload(way => (way !== 'back' || isRefused()) && formAddressId.remove())

  return {
    id,
    address: computed(() => {
      if (!id.value) return usual() ?? undefined
      return chosen.value?.id === id.value ? chosen.value : undefined
    }),
    /** Opens the address book, or the form for a first address. */
    async choose() {
      const hasNone = !id.value && usual() === null
      const picked = await (hasNone
        ? choose<Address>('pages/user/address/edit', { id: 0, form: 'submit' })
        : choose<Address>('pages/user/address/list', { name: 'cart' }))
      if (picked) chosen.value = picked
    },
  }
}
