import { wxLogin } from '@/common/signIn'
import { toPath } from '@/platform/navigation'

/** For screens that check the sign-in before they lead on. */
export const useAppNavigation = () => ({ toPath, wxLogin })
