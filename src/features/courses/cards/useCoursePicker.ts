import type { ShareCard } from '@/api/types/chat'
import { toPath } from '@/platform/navigation'

/** Returns the function that opens the course picker. */
export const useCoursePicker = (shareColumnResult: (card: ShareCard) => unknown) => () =>
  toPath('/pages/message/shareColumn', {}, { answers: { shareColumnResult } })
