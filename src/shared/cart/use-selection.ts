import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

interface Line {
  cart_id: number
}

/**
 * The chosen lines of a cart. The selection is cleared when the page is covered. Choosing every line one by one sets
 * `isAll`, too, unless the cart has invalid lines: these can't be chosen.
 */
export function useSelection(lines: () => Line[], { hasInvalid = () => false }: { hasInvalid?: () => boolean } = {}) {
  /** Ids, in the order in which they were chosen. */
  const chosen = ref<number[]>([])
  const isAll = ref(false)

  function choose(ids: number[]) {
    chosen.value = ids
    isAll.value = ids.length > 0 && !hasInvalid() && ids.length === lines().length
  }
  usePage().onHide(() => choose([]))

  return {
    chosen,
    isAll,
    isChosen: ({ cart_id }: Line) => chosen.value.includes(cart_id),
    toggle({ cart_id }: Line) {
      const others = chosen.value.filter(id => id !== cart_id)
      choose(others.length < chosen.value.length ? others : [...others, cart_id])
    },
    toggleAll(selectable: Line[]) {
      isAll.value = !isAll.value
      chosen.value = isAll.value ? [...new Set([...chosen.value, ...selectable.map(({ cart_id }) => cart_id)])] : []
    },
    /** Removes lines that are no longer in the cart from the selection. */
    dropMissing: () => choose(chosen.value.filter(id => lines().some(({ cart_id }) => cart_id === id))),
    remove: (gone: Line[]) => choose(chosen.value.filter(id => !gone.some(({ cart_id }) => cart_id === id))),
  }
}
