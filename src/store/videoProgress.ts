/*
 * Remembers playback progress per video and period, and the day of the last playback error per
 * video. State starts from storage, and the synchronous setters change it and write the whole map
 * back. The async methods wrap these setters and the lookups, and accept a bare video id in
 * several places. Reading and writing go through the same key function, so an entry is found
 * however its ids are typed.
 */
import { defineStore } from 'pinia'
import type { Id } from '@/api/types/common'
import type { VideoProgressEntry } from '@/api/types/videoProgress'
import { storage } from '@/platform/storage'
import { nowText } from '@/utils/clock'
import { asText } from '@/utils/loose'

interface Video {
  videoId?: Id | null
  periodId?: Id | null
}

type Progress = Video & { progress?: number; watchTime?: number }

/** "12:3" for video 12 in period 3, and "12" without a period. */
export function videoProgressKey(videoId?: Id | null, periodId?: Id | null) {
  // Trimming makes 45 and ' 45' one period, and a blank period counts as none. The video id is not
  // trimmed.
  const period = asText(periodId).trim()
  return period ? `${asText(videoId)}:${period}` : asText(videoId)
}

/**
 * A bare id stands for the video without a period, so it does not find progress that was saved
 * with one.
 */
const toVideo = (video: Video | Id): Video => (typeof video === 'object' ? video : { videoId: video })
const keyOf = ({ videoId, periodId }: Video) => videoProgressKey(videoId, periodId)
const today = () => nowText().slice(0, 10)

/** How far the user got in each course video, and when a playback error was last reported. Written through at once. */
export const useVideoProgressStore = defineStore('videoProgress', {
  state: () => ({
    videoProgressMap: storage.get('videoProgressMap') ?? {},
    errorReportMap: storage.get('errorReportMap') ?? {},
  }),

  getters: {
    allVideoProgress: (state) => state.videoProgressMap,
    getVideoProgressById: (state) => (key: string) => state.videoProgressMap[key] ?? null,
  },

  actions: {
    // Replaces the whole entry instead of merging: a call with progress 9 and no watchTime resets
    // an earlier watchTime to 0.
    SET_VIDEO_PROGRESS(video: Progress) {
      this.videoProgressMap[keyOf(video)] = {
        progress: video.progress || 0,
        watchTime: video.watchTime || 0,
        periodId: asText(video.periodId).trim(),
        updateTime: Date.now(),
      }
      storage.set('videoProgressMap', this.videoProgressMap)
    },

    CLEAR_VIDEO_PROGRESS(video: Video) {
      if (!this.videoProgressMap[keyOf(video)]) return
      delete this.videoProgressMap[keyOf(video)]
      storage.set('videoProgressMap', this.videoProgressMap)
    },

    CLEAR_ALL_PROGRESS() {
      this.videoProgressMap = {}
      storage.set('videoProgressMap', {})
    },

    // One mark per video, whatever the period; a later report overwrites the earlier one.
    SET_ERROR_REPORT({ videoId, reportDate, reportTime }: { videoId: Id; reportDate: string; reportTime?: number }) {
      this.errorReportMap[videoId] = { reportDate, reportTime: reportTime || Date.now() }
      storage.set('errorReportMap', this.errorReportMap)
    },

    // Nothing is awaited inside, so state and storage are already written when the promise is
    // returned.
    async setVideoProgress(video: Progress) {
      this.SET_VIDEO_PROGRESS(video)
    },

    async getVideoProgress(video: Video | Id): Promise<VideoProgressEntry | null> {
      return this.getVideoProgressById(keyOf(toVideo(video)))
    },

    async clearVideoProgress(video: Video | Id) {
      this.CLEAR_VIDEO_PROGRESS(toVideo(video))
    },

    async clearAllProgress() {
      this.CLEAR_ALL_PROGRESS()
    },

    // The mark is not deleted at midnight. It just stops matching, because its date is compared
    // with the current one.
    async checkErrorReportToday(videoId: Id) {
      return this.errorReportMap[videoId]?.reportDate === today()
    },

    async setErrorReport(videoId: Id) {
      this.SET_ERROR_REPORT({ videoId, reportDate: today() })
    },
  },
})
