import { DeviceError } from '../device/DeviceError'
import type { AppOffer } from '../device/documents'

const INTENT = 'android.content.Intent'
const FLAG_GRANT_READ_URI_PERMISSION = 1
const ANDROID_7 = 24
/** The runtime's own provider, then one that a native project may declare. */
const AUTHORITY_SUFFIXES = ['.dc.fileprovider', '.fileprovider']

type JavaObject = PlusAndroidInstanceObject

/** The bridge takes any number of arguments, though its types list one. A Java exception comes back as null. */
const invoke = <Result = JavaObject>(target: JavaObject | string, method: string, ...args: unknown[]) =>
  Reflect.apply(plus.android.invoke, plus.android, [target, method, ...args]) as Result | null | undefined

/** From Android 7 on, another app may read a private file only through a provider. */
function addressOf(activity: JavaObject, filePath: string) {
  const path = plus.io.convertLocalFileSystemURL(filePath).replace(/^file:\/\//, '')
  const file = plus.android.newObject('java.io.File', path)
  const { osAndroidAPILevel: level = ANDROID_7 } = uni.getSystemInfoSync() as { osAndroidAPILevel?: number }
  if (level < ANDROID_7) return invoke('android.net.Uri', 'fromFile', file)

  const packageName = invoke<string>(activity, 'getPackageName')
  for (const suffix of AUTHORITY_SUFFIXES) {
    const uri = invoke('androidx.core.content.FileProvider', 'getUriForFile', activity, `${packageName}${suffix}`, file)
    if (uri) return uri
  }
  return undefined
}

export function showAndroidChooser({ action, filePath, mimeType, title }: AppOffer) {
  const activity = plus.android.runtimeMainActivity()
  const uri = addressOf(activity, filePath)
  if (!uri) throw new DeviceError('documents.offer:fail no file provider')

  const intent = plus.android.newObject(INTENT, `android.intent.action.${action.toUpperCase()}`)
  if (action === 'view') {
    invoke(intent, 'setDataAndType', uri, mimeType)
  } else {
    invoke(intent, 'setType', mimeType)
    invoke(intent, 'putExtra', 'android.intent.extra.STREAM', uri)
  }
  invoke(intent, 'addFlags', FLAG_GRANT_READ_URI_PERMISSION)

  const chooser = invoke(INTENT, 'createChooser', intent, title)
  if (!chooser) throw new DeviceError('documents.offer:fail no chooser')
  invoke(activity, 'startActivity', chooser)
}
