import { useUserStore } from '@/store/user'

/** Whether the user manages the current pharmacy. Reactive: it follows a switch of pharmacy. */
export const isManager = () => useUserStore().userRoles.includes('manager')
