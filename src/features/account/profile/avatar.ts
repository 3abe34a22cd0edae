import { compressPicture, type PictureFile } from '@/platform/compressPicture'
import { pickImage } from '@/platform/images'
import { showAlbumPermissionModal } from '@/platform/permissions'

const MAX_AVATAR_BYTES = 500_000

export const isTooLarge = (avatar: PictureFile) => avatar.size > MAX_AVATAR_BYTES

/**
 * Resolves with nothing when the user backs out, or when the phone refuses, which leads to its settings. A camera's photo
 * may be too large, and not everybody knows how to make it smaller.
 */
export async function pickAvatar() {
  const picked = await pickImage().catch(() => void showAlbumPermissionModal())
  if (!picked || !isTooLarge(picked)) return picked
  return compressPicture(picked.path, 60, 1080).catch(() => picked)
}
