/*
 * Tells whether the user's roles include manager, read from the store at each call.
 */
import { useUserStore } from '@/store/user'

export const canHandOver = () => useUserStore().userRoles.includes('manager')
