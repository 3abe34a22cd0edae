export { confirmTransfer, withdrawRedPacket, type Withdrawal } from './withdrawRedPacket'
