/*
 * Carries out a tap on a menu entry, either by opening the entry's page or by running the action
 * listed under its key. The withdrawal action only raises a flag for the caller to show; nothing
 * here lowers it again.
 */
import { reactive, ref } from 'vue'
import { LegalKind, openLegalPage } from '@/common/editions'
import { switchEnvironment } from '@/features/session'
import { toPath } from '@/platform/navigation'
import { inviteInstitution, inviteStore } from './inviteLinks'
import { MenuKey, type MineMenuEntry } from './menus'

export function useMenuActions({ scanWriteOffCode }: { scanWriteOffCode: () => unknown }) {
  const sharingWithdrawal = ref(false)

  const actions: Record<number, () => unknown> = {
    [MenuKey.privacy]: () => openLegalPage(LegalKind.privacy),
    [MenuKey.agreement]: () => openLegalPage(LegalKind.agreement),
    [MenuKey.withdrawal]: () => (sharingWithdrawal.value = true),
    [MenuKey.system]: switchEnvironment,
    [MenuKey.writeOff]: scanWriteOffCode,
    [MenuKey.inviteInstitution]: inviteInstitution,
    [MenuKey.inviteStore]: inviteStore,
  }

  // A path wins over an action with the same key, and a key without an action does nothing.
  const handleMenuTap = ({ key, path, params }: MineMenuEntry) => (path ? toPath(path, params) : actions[key]?.())

  return reactive({ sharingWithdrawal, handleMenuTap })
}
