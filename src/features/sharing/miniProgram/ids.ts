import type { ApiResult } from '@/api/types/common'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { asRecord, firstText } from '@/utils/loose'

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

/** The server gives the ids under several names, some in a second `data`, and the account id also as a bare text. */
function readIds(answer: ApiResult): MiniProgramIds {
  const body: unknown = answer.data ?? answer
  const outer = asRecord(body)
  const { org_id, origin_id, withdraw_org_id, app_id, appid } = { ...outer, ...asRecord(outer.data) }
  return { orgId: firstText(body, org_id, origin_id, withdraw_org_id), appId: firstText(app_id, appid) }
}

/** For the order and the lesson mini program, whose app id may come as `org_id`. */
export function readMiniProgramIds(answer: ApiResult): MiniProgramIds {
  const { orgId, appId } = readIds(answer)
  return { orgId, appId: (appId || orgId).replace(/\s/g, '') }
}

/** The current pharmacy's mini program for lives and for paying consumer-product orders. */
export const getLiveStreamingAppInfo = async () => readIds(await apiRequest('getLiveStreamingApp'))

/** The current pharmacy's mini program for withdrawing red packets. */
export const getWithdrawOrgInfo = async () => readIds(await apiRequest('getPharmacyWithdrawOrgId'))
