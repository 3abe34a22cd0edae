/*
 * Maps a pharmacy's live record, whose fields come under several names, to the one shape that the
 * choice of a live works with.
 */
import type { PharmacyLiveRecord } from '@/api/types/liveCentre'
import { formatDate } from '@/utils/date'
import { asList, asText, firstText, isTrue } from '@/utils/loose'

export type BindableLive = ReturnType<typeof toBindableLive>

/**
 * Where ?? is used, only null or undefined leads on to the next name. An enable_obs of false is
 * therefore an answer, and the other two names are not consulted.
 */
export const toBindableLive = (row: PharmacyLiveRecord) => ({
  id: row.id ?? row.live_id ?? '',
  name: asText(row.name ?? row.title ?? row.live_name),
  intro: firstText(row.desc),
  cover: firstText(row.cover, row.live_cover),
  startText: formatDate(row.start_time ?? row.unlock_time, 'YYYY-MM-DD HH:mm'),
  usesObs: isTrue(row.enable_obs ?? row.obs_push_enabled ?? row.enableObs),
  managers: asList(row.live_managers),
})
