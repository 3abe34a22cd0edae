import { entry, signed } from './entry'
import type { NoParams } from './types/common'
import type { OssCredentials, UploadedFile } from './types/upload'
import type { AppDownloadConfig, PushBindRequest, UpdateCheckAnswer } from './types/app'

/** Services of the app itself: uploads, push, versions and error reports. */
export const systemApi = {
  upLoadFile: signed<{ filePath: string; folder: string }, UploadedFile>('upload /api/v1/mp/manager/upload/'),

  getOssSignature: entry<NoParams, OssCredentials>({
    method: 'get',
    url: '/api/v1/mp/manager/upload/oss/config',
    isAuth: true,
  }),

  bindJPush: signed<PushBindRequest>('post /api/v1/mp/manager/jpush/bind'),

  checkApp: entry<{ app_type: string; version: string }, Partial<UpdateCheckAnswer>>({
    method: 'post',
    url: '/api/v1/mp/manager/app_version/check',
  }),

  getAppDownloadConfig: signed<NoParams, AppDownloadConfig>('get /api/v1/mp/manager/platform/app_download_config'),

  sendErrorEmail: entry<{ title: string; subject: string; content: string }>({
    method: 'post',
    url: '/api/v1/admin/email',
    isAuth: true,
  }),

  // Paths not confirmed with the server yet.
  getMyReleaseApp: signed('get /api/v1/mp/manager/app_version/release'),

  postMyReleaseApp: signed('post /api/v1/mp/manager/app_version/release'),

  postTest: entry({ method: 'post', url: '/api/v1/mp/user/test' }),
}
