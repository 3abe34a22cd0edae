/*
 * Plays the part of an object store for form uploads. getOssSignature hands out a policy with its
 * signature, and the upload route accepts a file only if both come back with the fields the policy
 * names. Issued policies are not recorded, since the signature can be computed again from the
 * policy. The secret is made when the module loads, so a restart makes earlier signatures invalid.
 */
import { createHmac, randomBytes } from 'node:crypto'
import type { OssSignature } from '@/api/types/upload'
import { asRecord, asText, parseJson, type LooseRecord } from '@/utils/loose'
import { on } from '../../core/rest'
import { web } from '../../core/web'
import { storedFiles } from '../../media/storedFiles'

const BUCKET = 'qihe-media'
const REGION = 'cn-hangzhou'
export const BUCKET_PATH = `/oss/${REGION}/${BUCKET}`

/**
 * Ten minutes in milliseconds.
 */
const POLICY_LIFETIME_MS = 600_000
const secret = randomBytes(32)

const sign = (policy: string) => createHmac('sha256', secret).update(policy).digest('hex')

on('getOssSignature', () => {
  // Drops dashes, colons and the fraction of a second: a time ending in T07:08:09.123Z ends in
  // T070809Z. The first eight characters are then the day used in the credential.
  const date = new Date().toISOString().replace(/[-:]|\.\d+/g, '')
  const conditions = {
    'x-oss-signature-version': 'OSS4-HMAC-SHA256',
    'x-oss-credential': `sandbox/${date.slice(0, 8)}/${REGION}/oss/aliyun_v4_request`,
    'x-oss-date': date,
    'x-oss-security-token': randomBytes(12).toString('hex'),
  }
  const policy = btoa(JSON.stringify({ expiration: Date.now() + POLICY_LIFETIME_MS, conditions }))
  const signature: OssSignature = {
    policy,
    x_oss_signature_version: conditions['x-oss-signature-version'],
    x_oss_credential: conditions['x-oss-credential'],
    x_oss_date: date,
    security_token: conditions['x-oss-security-token'],
    signature: sign(policy),
  }
  return { bucket_name: BUCKET, region: REGION, signature: JSON.stringify(signature) }
})

function isSigned(form: LooseRecord) {
  const policy = asText(form.policy)
  // The signature is compared first, so only a policy that was signed here gets decoded.
  if (form['x-oss-signature'] !== sign(policy)) return false
  const { expiration, conditions } = asRecord(parseJson(atob(policy)))
  const fields = Object.entries(asRecord(conditions))
  return Number(expiration) > Date.now() && fields.every(([name, value]) => form[name] === value)
}

web.post(BUCKET_PATH, async (context) => {
  const form = await context.req.parseBody()
  if (!isSigned(form)) return context.text('SignatureDoesNotMatch', 403)
  if (!form.key || !(form.file instanceof File)) return context.text('InvalidArgument', 400)

  storedFiles().set(`${BUCKET_PATH}/${asText(form.key)}`, form.file)
  return context.body(null, form.success_action_status === '200' ? 200 : 204)
})
