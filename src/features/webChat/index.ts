export { openWebChat, type WebChatKind, type WebChatQuery } from './openWebChat'
