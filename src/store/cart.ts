import { defineStore } from 'pinia'

/** The purchase list itself lives on the server; only the restart snapshot carries this copy. */
export const useCartStore = defineStore('cart', {
  state: (): { cartList?: unknown[] } => ({ cartList: undefined }),

  actions: {
    SET_CART(list: unknown[]) {
      this.cartList = list
    },
  },
})
