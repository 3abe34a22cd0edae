import { postMessageToLiveShell } from '../bridge'
import { initLiveShareSheet } from './picker'

export const sharePicker = initLiveShareSheet((request) =>
  postMessageToLiveShell({ type: 'liveShareExecute', ...request }),
)

/** What the share button calls. The host makes the link or card once the viewer has chosen. */
export const livePlayerRequestShare = sharePicker.openLiveSharePicker
