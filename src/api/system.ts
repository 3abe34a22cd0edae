import { entry } from './entry'
import type { NoParams } from './types/common'
import type { OssCredentials, UploadedFile } from './types/upload'
import type { AppDownloadConfig, PushBindRequest, UpdateCheckAnswer } from './types/app'

/** Services of the app itself: uploads, push, versions and error reports. */
export const systemApi = {
  upLoadFile: entry<{ filePath: string; folder: string }, UploadedFile>({
    method: 'upload',
    url: '/api/v1/mp/manager/upload/',
    requireAuth: true,
  }),

  getOssSignature: entry<NoParams, OssCredentials>({
    method: 'get',
    url: '/api/v1/mp/manager/upload/oss/config',
    isAuth: true,
  }),

  bindJPush: entry<PushBindRequest>({ method: 'post', url: '/api/v1/mp/manager/jpush/bind', requireAuth: true }),

  checkApp: entry<{ app_type: string; version: string }, Partial<UpdateCheckAnswer>>({
    method: 'post',
    url: '/api/v1/mp/manager/app_version/check',
  }),

  getAppDownloadConfig: entry<NoParams, AppDownloadConfig>({
    method: 'get',
    url: '/api/v1/mp/manager/platform/app_download_config',
    requireAuth: true,
  }),

  sendErrorEmail: entry<{ title: string; subject: string; content: string }>({
    method: 'post',
    url: '/api/v1/admin/email',
    isAuth: true,
  }),

  // Paths not confirmed with the server yet.
  getMyReleaseApp: entry({ method: 'get', url: '/api/v1/mp/manager/app_version/release', requireAuth: true }),

  postMyReleaseApp: entry({ method: 'post', url: '/api/v1/mp/manager/app_version/release', requireAuth: true }),

  postTest: entry({ method: 'post', url: '/api/v1/mp/user/test' }),
}
