import { useUserStore } from '@/store/user'

/** In the current pharmacy. In a template or a computed value it follows a switch of pharmacy. */
export const isManager = () => useUserStore().userRoles.includes('manager')
