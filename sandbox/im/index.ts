// What the rest of the sandbox, and the journeys, use of the IM server.
export { dropIm, floodGroup, isOnline, kickIm, sendChat, systemSignals } from './controls'
export { chatBetween, chatsOf, groupOf, postToGroup, postToPerson, seedMessages, type StoredMessage } from './messages'
export { guest, profileOf, uidOf, userOfImUid, type Party } from './people'
