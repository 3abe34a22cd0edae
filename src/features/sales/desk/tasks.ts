export const RUNNING = '进行中'
export const FINISHED = '已完成'

/** The states of a marketing task, in the order of the filter. The app sends and shows them as they are. */
export const TaskState = {
  unconfirmed: '未确认健康信息',
  awaitingPrescription: '待开处方',
  prescriptionRefused: '医生已拒方',
  awaitingConfirmation: '待确认订单',
  unshipped: '未发货',
  shipped: '待收货',
  awaitingReview: '待评价',
  cancelled: '已取消',
} as const
