import { reactive, ref } from 'vue'
import { LegalKind, openLegalPage } from '@/common/editions'
import { toPath } from '@/platform/navigation'
import { inviteInstitution, inviteStore } from './inviteLinks'
import { MenuKey, type MineMenuEntry } from './menus'

/** The menu actions that open one of the tab's own components instead of a page. */
type TabActions = Record<'pickEnvironment' | 'scanWriteOffCode', () => unknown>

export function useMenuActions({ pickEnvironment, scanWriteOffCode }: TabActions) {
  const sharingWithdrawal = ref(false)

  const actions: Record<number, () => unknown> = {
    [MenuKey.privacy]: () => openLegalPage(LegalKind.privacy),
    [MenuKey.agreement]: () => openLegalPage(LegalKind.agreement),
    [MenuKey.withdrawal]: () => (sharingWithdrawal.value = true),
    [MenuKey.system]: pickEnvironment,
    [MenuKey.writeOff]: scanWriteOffCode,
    [MenuKey.inviteInstitution]: inviteInstitution,
    [MenuKey.inviteStore]: inviteStore,
  }

  const handleMenuTap = ({ key, path, params }: MineMenuEntry) => (path ? toPath(path, params) : actions[key]?.())

  return reactive({ sharingWithdrawal, handleMenuTap })
}
