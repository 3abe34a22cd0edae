import { pickImage, type PickedImage } from '@/platform/images'
import { showAlbumPermissionModal } from '@/platform/permissions'

const MAX_AVATAR_BYTES = 500_000

export const isTooLarge = (avatar: PickedImage) => avatar.size > MAX_AVATAR_BYTES

/** Resolves with nothing when the user backs out, or when the phone refuses, which leads to its settings. */
export const pickAvatar = () => pickImage().catch(() => void showAlbumPermissionModal())
