import { defineStore } from 'pinia'
import type { PharmacyRecord, PharmacySetting } from '@/api/types/pharmacy'
import { storage } from '@/platform/storage'
import { hasPharmacyPermission } from '@/utils/roles'
import { useUserStore } from './user'

/** The root of the central store: the current pharmacy and what follows from it. */
export const useRootStore = defineStore('root', {
  state: (): { activeDrugStore: Partial<PharmacyRecord> } => ({
    activeDrugStore: storage.get('drugStore') ?? { setting: {} },
  }),

  getters: {
    phramcySetting: ({ activeDrugStore }): PharmacySetting => activeDrugStore.setting ?? {},

    /** Whether the user may order from other pharmacies than the current one. */
    userCross: ({ activeDrugStore }): boolean =>
      hasPharmacyPermission(activeDrugStore.id, 'cross_pharmacy_order', useUserStore().userInfo?.permissions),
  },

  actions: {
    /** For `setCurrentPharmacy` and the sign-out, which keep storage in step. */
    SET_DRUGSTORE(pharmacy: Partial<PharmacyRecord>) {
      this.activeDrugStore = pharmacy
    },
  },
})
