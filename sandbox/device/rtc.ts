/*
 * Carries a call over one peer connection, with a socket for the signals. `capture` fills the
 * `local` stream, `join` opens the socket, and `publish` hands the local tracks to the connection
 * and announces them. The server's answer then decides the path: a `peer` signal starts the offer
 * and answer, while `echo` plays the local tracks back as if they were remote.
 */
import { ignore } from '@/utils/async'
import type { Camera, CreateRtcClient, RemoteTrack } from '../../webviews/voice-call/rtc/RtcClient'
import { RTC_PATH, type RtcSignal } from './rtcSignals'

// Stands in for the RTC service: the browser's own WebRTC between two windows, signalled through the sandbox.

function play(track: MediaStreamTrack, mount: HTMLElement) {
  const isVideo = track.kind === 'video'
  const player = document.createElement(isVideo ? 'video' : 'audio')
  // Muting a picture costs no sound, since each player holds a single track, and browsers let
  // muted media start by themselves.
  Object.assign(player, { srcObject: new MediaStream([track]), muted: isVideo, playsInline: true })
  player.style.cssText = 'width: 100%; height: 100%; object-fit: cover'
  // A new picture takes the place of the old one. Sound is appended instead, because its mount may
  // be `document.body`, whose children must survive.
  if (isVideo) mount.replaceChildren(player)
  else mount.append(player)
  player.play().catch(ignore)
}

const asRemote = (track: MediaStreamTrack): RemoteTrack =>
  track.kind === 'video'
    ? { kind: 'video', play: (mount) => play(track, mount) }
    : { kind: 'audio', play: () => play(track, document.body) }

/** A browser may hide its address behind a name that takes multicast to resolve; both windows are on this machine. */
const onLoopback = (candidate: RTCIceCandidate) => ({
  ...candidate.toJSON(),
  candidate: candidate.candidate.replace(/\S+\.local\b/, '127.0.0.1'),
})

export const createRtcClient: CreateRtcClient = ({ track: onRemoteTrack, peerLeft }) => {
  const connection = new RTCPeerConnection()
  const local = new MediaStream()
  let socket: WebSocket | undefined

  // Before `join` and after `close` there is no socket, and signals are dropped silently.
  const send = (signal: RtcSignal) => socket?.send(JSON.stringify(signal))

  connection.onicecandidate = ({ candidate }) => candidate && send({ type: 'ice', candidate: onLoopback(candidate) })
  // A track is muted until its first packet arrives.
  connection.ontrack = ({ track }) =>
    track.addEventListener('unmute', () => onRemoteTrack(asRemote(track)), { once: true })

  async function describeSelf() {
    // Without an argument the browser picks an offer or an answer by the connection's state, so
    // this serves both the `peer` signal and an incoming offer.
    await connection.setLocalDescription()
    if (connection.localDescription) send({ type: 'sdp', description: connection.localDescription })
  }

  async function receive(signal: RtcSignal) {
    if (signal.type === 'echo') local.getTracks().map(asRemote).forEach(onRemoteTrack)
    if (signal.type === 'left') peerLeft(signal.hungUp)
    if (signal.type === 'peer') await describeSelf()
    if (signal.type === 'ice') await connection.addIceCandidate(signal.candidate)
    if (signal.type === 'sdp') {
      await connection.setRemoteDescription(signal.description)
      // An answer completes the exchange and gets no reply.
      if (signal.description.type === 'offer') await describeSelf()
    }
  }

  function cameraOf(first: MediaStreamTrack): Camera {
    let track = first
    return {
      play: (mount) => play(track, mount),
      deviceId: () => track.getSettings().deviceId,
      async listDeviceIds() {
        const devices = await navigator.mediaDevices.enumerateDevices()
        return devices.filter(({ kind }) => kind === 'videoinput').map(({ deviceId }) => deviceId)
      },
      async setDevice(exact) {
        const [next] = (await navigator.mediaDevices.getUserMedia({ video: { deviceId: { exact } } })).getTracks()
        if (!next) return
        // Replacing the track within its sender needs no new offer. The sender is found by the old
        // track, so `track` may change only afterwards.
        await connection
          .getSenders()
          .find((sender) => sender.track === track)
          ?.replaceTrack(next)
        track.stop()
        local.addTrack((track = next))
      },
    }
  }

  return {
    async capture(video) {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video })
      stream.getTracks().forEach((track) => local.addTrack(track))
      return stream.getVideoTracks().map(cameraOf)[0]
    },

    join: ({ channel, token, uid }) =>
      new Promise((resolve, reject) => {
        socket = new WebSocket(location.origin.replace(/^http/, 'ws') + RTC_PATH)
        socket.onopen = () => send({ type: 'join', channel, token, uid })
        // Rejects a join that is still pending; once `joined` has resolved the promise, a later
        // close has no effect here.
        socket.onclose = ({ reason }) => reject(new Error(reason || '网络异常'))
        socket.onmessage = ({ data }) => {
          const signal: RtcSignal = JSON.parse(data)
          if (signal.type === 'joined') resolve()
          else receive(signal).catch(ignore)
        }
      }),

    async publish() {
      local.getTracks().forEach((track) => connection.addTrack(track, local))
      send({ type: 'published' })
    },

    async close() {
      local.getTracks().forEach((track) => track.stop())
      connection.close()
      socket?.close()
      socket = undefined
    },
  }
}
