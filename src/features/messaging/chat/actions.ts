/*
 * Holds the fixed list of extra actions in a chat, picks those that fit the user's role, and asks
 * for consent before one that needs a system permission.
 */
import { BookOpen, Camera, Image, Phone, Video } from 'lucide-static'
import { confirm } from '@/platform/feedback'

export type ActionKind = 'album' | 'camera' | 'class' | 'voice' | 'video'

export interface ChatAction {
  kind: ActionKind
  title: string
  icon: string
  /**
   * Left out, it means that everyone gets the action.
   */
  staffOnly?: boolean
  /** App stores want a permission explained before the system asks for it. */
  prompt?: [permission: string, use: string, question: string]
}

const ACTIONS: ChatAction[] = [
  {
    kind: 'album',
    title: '照片',
    icon: Image,
    prompt: [
      '发送照片时，若您从相册选择，系统将向您申请相册或存储读取相关权限。',
      '上述权限仅在您发送聊天图片时使用，不会用于其他用途。',
      '是否继续发送照片？',
    ],
  },
  {
    kind: 'camera',
    title: '拍照',
    icon: Camera,
    prompt: [
      '拍照发送时，系统将向您申请摄像头（相机）权限。',
      '上述权限仅在您拍摄并发送聊天图片时使用，不会用于其他用途。',
      '是否继续拍照？',
    ],
  },
  { kind: 'class', title: '课程', icon: BookOpen, staffOnly: true },
  {
    kind: 'voice',
    title: '语音',
    icon: Phone,
    prompt: [
      '发起语音通话时，系统将向您申请麦克风权限。',
      '上述权限仅在语音通话过程中使用，不会用于其他用途。',
      '是否继续发起语音通话？',
    ],
  },
  {
    kind: 'video',
    title: '视频',
    icon: Video,
    prompt: [
      '发起视频通话时，系统将向您申请麦克风、摄像头（相机）权限。',
      '上述权限仅在视频通话过程中使用，不会用于其他用途。',
      '是否继续发起视频通话？',
    ],
  },
]

/**
 * Keeps the order of the list. For users who are not staff the course entry drops out and four of
 * the five remain.
 */
export const actionsFor = (isStaff: boolean) => ACTIONS.filter(({ staffOnly }) => isStaff || !staffOnly)

/**
 * Resolves to true at once where there is no prompt; otherwise the answer to the dialog decides.
 */
export async function confirmAction({ prompt }: ChatAction) {
  if (!prompt) return true
  const [permission, use, question] = prompt
  const content = `${permission}\n${use}\n\n${question}`
  return confirm({ title: '温馨提示', content, confirmText: '继续', cancelText: '取消' })
}
