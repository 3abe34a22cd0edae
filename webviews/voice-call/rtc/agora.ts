/*
 * Implements RtcClient on the Agora Web SDK. Local tracks opened by capture collect in one array,
 * which publish sends and close empties, so capture and join must both finish before publish.
 * Remote tracks reach the listeners only after subscribing.
 */
import AgoraRTC, { type ICameraVideoTrack, type ILocalTrack } from 'agora-rtc-sdk-ng'
import { ignore } from '@/utils/async'
import type { Camera, CreateRtcClient } from './RtcClient'

const LOG_ERRORS_ONLY = 3

const cameraOf = (track: ICameraVideoTrack): Camera => ({
  play: (mount) => track.play(mount),
  deviceId: () => track.getMediaStreamTrack().getSettings().deviceId,
  listDeviceIds: async () => (await AgoraRTC.getCameras()).map(({ deviceId }) => deviceId),
  setDevice: (deviceId) => track.setDevice(deviceId),
})

export const createRtcClient: CreateRtcClient = (listeners) => {
  AgoraRTC.setLogLevel(LOG_ERRORS_ONLY)
  const client = AgoraRTC.createClient({ mode: 'rtc', codec: 'vp8' })
  const tracks: ILocalTrack[] = []

  // Testing the kind first lets TypeScript narrow the subscribed track; only video needs a mount.
  client.on('user-published', async (user, kind) => {
    if (kind === 'audio') {
      const track = await client.subscribe(user, kind).catch(ignore)
      if (track) listeners.track({ kind, play: () => track.play() })
    } else if (kind === 'video') {
      const track = await client.subscribe(user, kind).catch(ignore)
      if (track) listeners.track({ kind, play: (mount) => track.play(mount) })
    }
  })

  // A peer without a network for 20 seconds is reported too, with another reason.
  client.on('user-left', (_, reason) => listeners.peerLeft(reason === 'Quit'))

  return {
    async capture(withVideo) {
      // void turns the length returned by push into undefined, meaning no camera.
      if (!withVideo) return void tracks.push(await AgoraRTC.createMicrophoneAudioTrack())
      const [microphone, camera] = await AgoraRTC.createMicrophoneAndCameraTracks()
      tracks.push(microphone, camera)
      return cameraOf(camera)
    },

    async join({ appId, channel, token, uid }) {
      // The SDK expects null, not an empty string, when there is no token.
      await client.join(appId, channel, token || null, uid)
    },

    publish: () => client.publish(tracks),

    // splice(0) empties the array at once, so a repeated call closes no track twice.
    async close() {
      // One track that fails to close must not keep the other open.
      await Promise.all(
        tracks.splice(0).map((track) =>
          Promise.resolve()
            .then(() => track.close())
            .catch(ignore),
        ),
      )
      // Listeners go even when leave rejects, and the caller still gets that rejection.
      await client.leave().finally(() => client.removeAllListeners())
    },
  }
}
