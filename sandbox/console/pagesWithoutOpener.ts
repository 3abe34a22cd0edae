import { SceneId } from '../seed/sharing/sceneCodes'
import type { PageLink } from './links'

/** Pages that no screen of the app opens. /sandbox/ links them, by area. */
export const pagesWithoutOpener: Record<string, PageLink[]> = {
  Account: [
    { title: '修改手机号', to: '/pages/mine/subPackages/myInfo/modifyPhone', as: 'customer' },
    { title: '政策和协议', to: '/pages/mine/subPackages/polAndAgr?type=2' },
    { title: '绑定服务号', to: '/pages/mine/subPackages/homeAuth/bindOaView', as: 'customer' },
    { title: '消息 (empty)', to: '/pages/mine/messagePage' },
    { title: '消息通知', to: '/pages/mine/subPackages/message/list', as: 'customer' },
    { title: '客服咨询', to: '/pages/customerService/index', as: 'customer' },
  ],

  'Orders and health': [
    { title: '售后详情', to: '/pages/mine/myOrders/afterSaleDetail?id=111', as: 'customer' },
    { title: '医生详情', to: '/pages/index/doctor/detail?id=1', as: 'customer' },
    { title: '健康档案', to: '/pages/mine/subPackages/healthRecord/index?type=2', as: 'customer' },
    { title: '健康档案列表', to: '/pages/mine/subPackages/healthRecord/list', as: 'customer' },
  ],

  Live: [
    {
      title: '会员日福利专场 (an unlisted live with a red packet, a coupon and a lottery)',
      to: '/pages/live/files/livePlayer/indexHybrid?live_id=9505',
      as: 'customer',
    },
    { title: '直播间 (older viewer)', to: '/pages/live/files/livePlayer/index?live_id=501', as: 'customer' },
    { title: '发起抽奖', to: '/pages/live/files/marketingActivityList/index?pharmacy_id=1&live_id=501', as: 'manager' },
    { title: '创建直播', to: '/pages/live/files/liveCreate/index', as: 'service' },
    { title: '直播间管理员', to: '/pages/live/files/liveCreate/adminManage?live_id=501', as: 'manager' },
    { title: '选择投诉原因', to: '/pages/live/files/complain/reasonList', as: 'customer' },
    { title: '课程列表', to: '/pages/classList/index', as: 'admin' },
    { title: '课程列表（销售）', to: '/pages/salesManage/liveStreaming/index', as: 'manager' },
  ],

  'Course rooms': [
    { title: '课程（录播）', to: '/pages/live/files/txLiveRoom/index?id=31&period_id=201', as: 'customer' },
    { title: '课程（伪直播）', to: '/pages/live/files/txLiveRoom/index?id=32&period_id=201', as: 'customer' },
    { title: '课程（休息提醒）', to: '/pages/live/files/txLiveRoom/index?id=33&period_id=201', as: 'customer' },
    { title: '课程（员工视角）', to: '/pages/live/files/txLiveRoom/index?id=31', as: 'service' },
    { title: '科普视频', to: '/pages/live/files/txLiveRoom/scienceVideo?id=34', as: 'customer' },
    { title: '课程（旧版）', to: '/pages/live/files/qhLiveRoom/index?id=35', as: 'customer' },
  ],

  Columns: [
    { title: '手机认证', to: '/pages/live/files/regPhone/index', as: 'wechatOnly' },
    { title: '看课密码', to: `/pages/live/files/livePassWord/index?scence=${SceneId.fullChain}`, as: 'wechatOnly' },
    { title: 'a shared lesson, signed out', to: `/pages/index/jumper?scene=${SceneId.lesson}` },
    { title: 'a shared enrolment', to: `/pages/index/jumper?scene=${SceneId.enrolment}`, as: 'newcomer' },
    { title: 'a bind code', to: '/pages/index/index?bindCode=305&pharmacy_id=1', as: 'newcomer' },
  ],

  Archives: [{ title: '医生建档管理', to: '/pages/live/files/studentList/doctorFileManagement', as: 'doctor' }],

  Sales: [
    { title: '销售管理 (overview, builder, members)', to: '/pages/salesManage/index', as: 'service' },
    { title: '我的会员 in choose mode', to: '/pages/salesManage/member/index?select=1', as: 'service' },
    { title: '健康信息采集表 to confirm', to: '/pages/salesManage/userQuestionnaire?table_id=11', as: 'customer' },
    {
      title: '健康信息采集表 with an intention deposit',
      to: '/pages/salesManage/userQuestionnaire?table_id=12',
      as: 'customer',
    },
    {
      title: '健康信息采集表 with a designated doctor',
      to: '/pages/salesManage/userQuestionnaire?table_id=13',
      as: 'customer',
    },
    { title: '健康信息采集表 without a name', to: '/pages/salesManage/userQuestionnaire?table_id=14', as: 'customer' },
    {
      title: '健康信息采集表 from a live broadcast',
      to: '/pages/salesManage/userQuestionnaire?quote_id=5002',
      as: 'wechatOnly',
    },
    {
      title: '健康信息采集表 from a live broadcast, without permission',
      to: '/pages/salesManage/userQuestionnaire?quote_id=5002',
      as: 'newcomer',
    },
  ],

  Pharmacy: [
    { title: 'Withdrawal (sample)', to: '/pages/pharmacy/withdrawal/index', as: 'admin' },
    { title: 'Withdrawal records (sample)', to: '/pages/pharmacy/withdrawal/record', as: 'admin' },
    { title: "Pharmacy's QR code (sample)", to: '/pages/pharmacy/qrcode', as: 'admin' },
    {
      title: 'Merchant-transfer test',
      to: '/pages/merchantTransfer/merchantTransfer?app_id=7001&pharmacy_id=1',
      as: 'admin',
    },
    { title: 'Chooser of a medicine and its quote', to: '/pages/pharmacy/combo/comp/choose?mode=2', as: 'admin' },
    { title: 'Chooser of a pharmacy and its package', to: '/pages/pharmacy/combo/comp/choose?mode=3', as: 'admin' },
  ],

  Workbench: [
    {
      title: '分享客户健康咨询',
      to: '/pages/mine/subPackages/healthConsultation/forShare?record_id=1&table_id=1',
      as: 'service',
    },
    { title: '添加药品', to: '/pages/prescription/medicine' },
  ],
}
