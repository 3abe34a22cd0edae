import type { ApiResult } from '@/api/types/common'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { asRecord, firstText, isPresent } from '@/utils/loose'

export interface MiniProgramIds {
  /** The account id, which cards and launches name. */
  orgId: string
  /** The app id, for which the server makes codes and links. */
  appId: string
}

const PLATFORM_MINI_PROGRAM = 1

/** Makes a request on behalf of another mini program than the app's own. */
export const headersFor = (appId: string): ApiCallOptions => ({
  _requestHeaders: { wxapp: appId, platform: PLATFORM_MINI_PROGRAM },
})

/** Reads the ids of the order or the lesson mini program. These answers may give the app id only as `org_id`. */
export function readMiniProgramIds(answer: ApiResult): MiniProgramIds {
  const { app_id, appid, org_id } = asRecord(answer.data ?? answer)
  return { orgId: firstText(org_id), appId: firstText(app_id, appid, org_id).replace(/\s/g, '') }
}

/** The current pharmacy's mini program for lives and for paying consumer-product orders. */
export async function getLiveStreamingAppInfo(): Promise<MiniProgramIds> {
  const answer = await apiRequest('getLiveStreamingApp')
  const outer = asRecord('data' in answer ? answer.data : answer)
  const inner = asRecord(outer.data)
  const ids = isPresent(inner.org_id ?? inner.app_id) ? inner : outer
  return { orgId: firstText(ids.org_id, ids.origin_id), appId: firstText(ids.app_id, ids.appid) }
}

/** The current pharmacy's mini program for withdrawing red packets. */
export async function getWithdrawOrgInfo(): Promise<MiniProgramIds> {
  const answer = await apiRequest('getPharmacyWithdrawOrgId')
  const body: unknown = answer.data ?? answer
  const ids = asRecord(body)
  return { orgId: firstText(body, ids.org_id, ids.withdraw_org_id), appId: firstText(ids.app_id, ids.appid) }
}
