import type { PictureFile } from '@/platform/compressPicture'
import { pickImage } from '@/platform/images'
import { showAlbumPermissionModal } from '@/platform/permissions'

const MAX_AVATAR_BYTES = 500_000

export const isTooLarge = (avatar: PictureFile) => avatar.size > MAX_AVATAR_BYTES

/** Resolves with nothing when the user backs out, or when the phone refuses, which leads to its settings. */
export const pickAvatar = () => pickImage().catch(() => void showAlbumPermissionModal())
