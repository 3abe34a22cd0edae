/*
 * Maps each route to the options that open its page with content. `allPages` and `builtPages` look
 * rows up by the path in `src/pages.json`, so a key has no leading slash and keeps the route's
 * exact spelling. The lookup runs when a sample is asked for, and an empty row counts as present:
 * it opens the page with no account, query or storage. The ids must exist in the seed data and
 * suit the account beside them. Wizard pages take their storage from `storedTarget`, under the
 * module whose steps they belong to: `createRecord` for archives, `nonDrug` for orders on behalf.
 */
import type { OpenOptions } from './App'
import { storedTarget } from './orderTargets'

/**
 * Several rows share this one object, so whoever reads a sample must not change it. The snapshot
 * in `storage` is a getter that takes the time when it is read, not when this module loads.
 * Spreading the options, as the row of `archiveRecords` does, keeps the getter because only the
 * reference to `storage` is copied; spreading `storage` itself would run it at once and fix the
 * time. That row also sets its own `query`, which replaces this one whole, so `type` is not passed
 * there.
 */
const inArchiveWizard: OpenOptions = { as: 'service', query: { type: '建档' }, storage: storedTarget('createRecord') }

/**
 * How to open a page with something on it: the account, a query and storage that fit the seed data.
 * The sweep and the screenshots read this; a page without a row fails the sweep.
 */
export const pageSamples: Record<string, OpenOptions> = {
  'pages/mine/subPackages/address/index': { as: 'customer', query: { type: 'select' } },
  'pages/mine/subPackages/address/edit': { as: 'customer', query: { id: 1 } },
  'pages/index/jumper': { as: 'customer', query: { scene: 100002 } },
  'pages/index/gotoLoading': { storage: { clipboard_goto_pending: '/pages/mine/subPackages/aboutApp/index' } },
  // Shop
  'pages/index/index': { as: 'customer' },
  'pages/category/index': { as: 'customer' },
  'pages/index/moreCategory/index': { as: 'customer' },
  'pages/index/search/index': { as: 'customer', storage: { historySearch: ['感冒', '高血压', '维生素C'] } },
  'pages/index/productList/index': { as: 'customer', query: { id: 21, source: 'category', categoryTitle: '心脑血管' } },
  'pages/index/productList/packageList': { as: 'customer', query: { id: 1 } },
  'pages/index/productDetail/index': { as: 'customer', query: { id: 1 } },
  'pages/index/comboDetail/index': { as: 'customer', query: { id: 5001, medicine_set_id: 501 } },
  'pages/index/civilianProductDetail/index': { as: 'customer', query: { id: 801 } },

  'pages/staticResources/index/index': { as: 'customer' },
  'pages/message/index': { as: 'customer' },
  'pages/message/conversation': {
    as: 'customer',
    query: { channelId: 'im:union-5', unionId: 'union-5', name: '周小禾', column_name: '慢病调养课堂' },
  },
  'pages/message/shareColumn': { as: 'service' },
  'pages/message/voiceCall': { as: 'customer' },
  'pages/customerService/index': { as: 'customer' },
  'pages/webView/index': { as: 'customer', query: { type: 'service' } },

  // Account centre
  'pages/mine/index': { as: 'manager' },
  'pages/mine/messagePage': {},
  'pages/mine/subPackages/myCoupon/index': { as: 'customer' },
  'pages/mine/subPackages/appSetting/index': { as: 'customer' },
  'pages/mine/subPackages/aboutApp/index': {},
  'pages/mine/subPackages/legalWeb/index': { query: { type: 2 } },
  'pages/mine/subPackages/polAndAgr': { query: { type: 2 } },
  'pages/mine/subPackages/homeAuth/bindOaView': { as: 'customer' },
  'pages/mine/subPackages/appDownload/index': { as: 'service' },
  'pages/mine/subPackages/inviteOpenStore/index': { as: 'customer', query: { type: 'institution' } },
  'pages/mine/subPackages/inviteOpenStore/components/institutionalReviewStatus': { as: 'customer' },
  'pages/mine/subPackages/deleteAccount/index': { as: 'customer' },
  'pages/mine/subPackages/reasonCancellation/index': { as: 'customer' },
  'pages/index/testPage': {},

  // Sign-in and accounts
  'pages/login/index': {},
  'pages/mine/subPackages/myInfo/index': { as: 'manager' },
  'pages/mine/subPackages/myInfo/accountList': { as: 'manager' },
  'pages/mine/subPackages/myInfo/addAccount': { as: 'manager' },
  'pages/mine/subPackages/myInfo/modifyPhone': { as: 'manager' },
  'pages/live/files/livePlayer/index': { as: 'customer', query: { live_id: 501 } },
  'pages/live/files/livePlayer/indexHybrid': { as: 'customer', query: { live_id: 9501, sharer_id: 5 } },

  // Health records, favourites, complaints and notices
  'pages/mine/subPackages/healthRecord/index': { as: 'customer', query: { type: 2 } },
  'pages/mine/subPackages/healthRecord/list': { as: 'customer' },
  'pages/mine/subPackages/healthRecord/detail': { as: 'service', query: { id: 1 } },
  'pages/mine/subPackages/healthRecord/familyMember/memberManage': { as: 'customer' },
  'pages/mine/subPackages/healthRecord/familyMember/editMember': { as: 'customer', query: { id: 1 } },
  'pages/mine/subPackages/myCollection/index': { as: 'customer', query: { mode: 1 } },
  'pages/mine/subPackages/myComplain/index': { as: 'customer' },
  'pages/mine/subPackages/myComplain/complainDetail': {
    as: 'customer',
    query: { item: { status: '待处理', type: '交易投诉', reason: '商品包装破损', desc: '收到时外盒被压扁。' } },
  },
  'pages/mine/subPackages/message/list': { as: 'customer' },
  // Purchase list, consultations and returns
  'pages/shopCart/index': { as: 'customer' },
  'pages/order/placeOrder': { as: 'customer', query: { mid: 18, qid: 1181, pharmacy_id: 1 } },
  'pages/index/consultation/index': { as: 'customer' },
  'pages/index/doctor/detail': { as: 'customer', query: { id: 1 } },
  'pages/mine/subPackages/afterSale/index': {
    as: 'customer',
    query: { step: 1, orderId: 105, reason: { id: 4, reason: '包装破损' } },
  },

  // Orders
  'pages/order/payment': { as: 'customer', query: { qid: 5001, num: 2 } },
  'pages/order/civilianPlaceOrder': {
    as: 'customer',
    storage: {
      civilian_order_draft: {
        product_id: '804',
        product_name: '洋槐蜂蜜',
        spec_detail_id: 80400,
        spec_text: '500g',
        code: 'MP804-1',
        sale_price: 5800,
        quantity: 2,
        weight: 500,
        delivery_by: 'dropshipping',
      },
    },
  },
  'pages/order/civilianOrderDetail': { as: 'customer', query: { id: 304 } },
  'pages/order/civilianAfterSale': { as: 'customer', query: { orderId: 301, reason: { id: 4, reason: '包装破损' } } },
  'pages/order/civilianAfterSaleDetail': { as: 'customer', query: { aid: 1 } },
  'pages/order/delivery': { as: 'customer', query: { id: 106 } },
  'pages/mine/myOrders/index': { as: 'customer' },
  'pages/mine/myOrders/subOrder': { as: 'customer', storage: { orderListMode: 'civilian', switchOrderType: '0' } },
  'pages/mine/myOrders/detail': { as: 'customer', query: { id: 106 } },
  'pages/mine/myOrders/afterSaleDetail': { as: 'customer', query: { id: 111 } },
  'pages/mine/subPackages/myInfo/evaluate': { as: 'customer', query: { id: 105 } },

  // Broadcasting, lottery, live centre and complaints
  'pages/live/files/livePusher/index': { as: 'manager', query: { live_id: 9502 } },
  'pages/live/files/lottery/index': { as: 'customer', query: { live_id: 501, activity_id: 801 } },
  'pages/live/files/lottery/records/index': { as: 'customer', query: { live_id: 501 } },
  'pages/live/files/lottery/drawRecords/index': { as: 'customer', query: { live_id: 501, activity_id: 802 } },
  'pages/live/files/marketingActivityList/index': { as: 'manager', query: { pharmacy_id: 1, live_id: 501 } },
  'pages/live/files/liveCenter/index': { as: 'service' },
  'pages/live/files/liveCenter/data': { as: 'service', query: { pid: 101, liveid: 601, storeid: 1, pname: '第 8 期' } },
  'pages/live/files/liveTopicList/index': { as: 'customer' },
  'pages/live/files/liveCreate/index': { as: 'service' },
  'pages/live/files/liveCreate/adminManage': { as: 'manager' },
  'pages/live/files/complain/index': { as: 'customer' },
  'pages/live/files/complain/transactionComplaint': { as: 'customer', query: { type: 'order' } },
  'pages/live/files/complain/orderList': { as: 'customer', query: { type: 'order', category: '商品破损或漏发' } },
  'pages/live/files/complain/detail': { as: 'customer', query: { type: 'violation', category: '恶意营销' } },
  'pages/live/files/complain/reasonList': { as: 'customer' },
  'pages/classList/index': { as: 'admin' },
  'pages/salesManage/liveStreaming/index': { as: 'manager' },

  // Course rooms, lectures and articles
  'pages/live/files/txLiveRoom/index': { as: 'customer', query: { id: 31, period_id: 201 } },
  'pages/live/files/txLiveRoom/scienceVideo': { as: 'customer', query: { id: 34 } },
  'pages/live/files/qhLiveRoom/index': { as: 'customer', query: { id: 35 } },
  'pages/mine/subPackages/moreHealthLectures/index': { as: 'customer' },
  'pages/mine/subPackages/detailsHealthLectureHall/index': { as: 'customer', query: { id: 101 } },
  'pages/mine/subPackages/popularizationScience/moreHealthSciencePopularization': { as: 'customer' },
  'pages/mine/subPackages/healthSciencePopularizationDetails/index': { as: 'customer', query: { id: 201 } },
  'pages/live/files/qhLiveRoom/redPacket': { as: 'wechatOnly' },

  // Columns and enrolment
  'pages/live/files/course/index': { as: 'customer' },
  'pages/live/files/column/index': { as: 'manager' },
  'pages/live/files/column/columnTrainees': {
    as: 'manager',
    query: { column_id: 1, pharmacy_id: 1, period_id: 101, name: '血糖高的人，一日三餐怎么吃' },
  },
  'pages/live/files/column/data': { as: 'manager', query: { pid: 101, liveid: 12, storeid: 1, pname: '第 8 期' } },
  'pages/live/files/enrollmentData/index': { as: 'manager', query: { pid: 103, name: '21 天稳血压训练营' } },
  'pages/live/files/qhLiveRoom/certif': { as: 'customer', query: { live_id: 12, sharer_id: 5, campPeriod: 101 } },
  'pages/live/files/qhLiveRoom/bindStudent': { as: 'newcomer', query: { pharmacy_id: 1, bindCode: 305 } },
  'pages/live/files/liveRoom/signUp': { as: 'newcomer', query: { pid: 103, sharer_id: 5 } },
  'pages/live/files/liveRoom/authorization': { as: 'newcomer', query: { pid: 103, sharer_id: 5, pharmacy_id: 1 } },
  'pages/live/files/livePassWord/index': { as: 'wechatOnly', query: { scence: 100013 } },
  'pages/live/files/regPhone/index': { as: 'wechatOnly' },

  // Trainees
  'pages/live/files/studentList/index': { as: 'service' },
  'pages/live/files/studentList/sub_pages/studentDetails': { as: 'manager', query: { id: 301 } },
  'pages/live/files/studentList/sub_pages/settingsRemark': { as: 'service', query: { id: 301, studentId: 301 } },
  'pages/live/files/studentList/handover': { as: 'manager', query: { studentId: 301 } },
  'pages/live/files/studentList/classHistory': { as: 'service', query: { id: 303, column_id: 1, name: '张德顺' } },
  'pages/live/files/studentList/sub_pages/studentLabel': { as: 'service' },
  'pages/live/files/studentList/sub_pages/addTagMembers': { as: 'service', query: { id: 2, nikeName: '糖尿病' } },
  'pages/live/files/studentList/sub_pages/labelDetails': { as: 'service', query: { id: 1 } },
  'pages/live/files/studentList/sub_pages/managementTags': { as: 'service' },
  'pages/live/files/studentList/sub_pages/managementLabels': { as: 'service', query: { studentId: 301 } },
  'pages/live/files/studentList/sub_pages/studentTags': { as: 'service' },
  'pages/live/files/studentReview/index': { as: 'service' },
  'pages/live/files/groupSendHelper/index': { as: 'service' },
  'pages/live/files/groupSendChat/index': {
    as: 'service',
    storage: { group_send_students: JSON.stringify([{ id: 301, nickname: '李秀英', union_id: 'union-1' }]) },
  },

  // Archives
  'pages/live/files/studentList/archiveManagement': { as: 'supervisor' },
  'pages/live/files/studentList/doctorFileManagement': { as: 'doctor' },
  'pages/live/files/studentList/sub_pages/archiveRecords': {
    ...inArchiveWizard,
    query: { currentStudent: { id: 301, pharmacy_id: 1 } },
  },
  'pages/live/files/studentList/sub_pages/acrchivePackage': {
    as: 'service',
    query: { params: { shareId: 7, type: '修改', role: '客服', phone_user_id: 101 } },
  },
  'pages/live/files/studentList/sub_pages/pharmacy': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/combo': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/chooseDoctor': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/userInformation': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/comboShare': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/noProductFiling': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/customizedPackage': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/modifyPackage': inArchiveWizard,
  'pages/live/files/studentList/sub_pages/drugUserList': { as: 'service', query: { userId: 101, mode: 'select' } },
  'pages/live/files/studentList/sub_pages/medicationUserInformation': {
    as: 'service',
    query: { userId: 101, id: 1, type: '修改' },
  },

  // Orders on behalf
  'pages/live/files/studentList/sub_pages/selectProduct': { as: 'assistant', storage: storedTarget('nonDrug') },
  'pages/live/files/studentList/sub_pages/shoppingCart': {
    as: 'assistant',
    query: { type: '非药品下单' },
    storage: storedTarget('nonDrug', {
      items: [{ id: 1401, price: 199, stock: 80, cartNum: 2, medicine: { id: 40, medicine_name: '电子血压计' } }],
    }),
  },
  'pages/live/files/studentList/sub_pages/placeOrderBehalf': {
    as: 'assistant',
    query: { id: 5004 },
    storage: storedTarget('nonDrug'),
  },
  'pages/live/files/studentList/sub_pages/traineeList': { as: 'assistant' },

  // Sales
  'pages/salesManage/index': { as: 'manager' },
  'pages/salesManage/editTeamMember': {
    as: 'manager',
    query: { type: 'edit', id: 5, isManager: true, pharmacy_id: 1 },
  },
  'pages/salesManage/visterLog': { as: 'manager' },
  'pages/salesManage/salesLog': { as: 'manager', query: { type: 'wait_confirm', isManager: true, pharmacy_id: 1 } },
  'pages/salesManage/questionnaire': { as: 'service' },
  'pages/salesManage/userQuestionnaire': { as: 'customer', query: { table_id: 12 } },
  'pages/salesManage/bindShare/index': { as: 'service', query: { id: 303, pharmacy_id: 1 } },
  'pages/salesManage/custoService/index': { as: 'manager' },
  'pages/salesManage/custoService/statusLog': { as: 'service', query: { id: 15 } },
  'pages/salesManage/custoService/qrcode': { as: 'service' },
  'pages/salesManage/custoService/taskLog': { as: 'service', query: { pharmacy_id: 1 } },
  'pages/salesManage/member/index': { as: 'service' },
  'pages/salesManage/member/userList': { as: 'service' },
  'pages/salesManage/member/shareRecords': { as: 'service', query: { id: 1 } },
  'pages/salesManage/member/edit': { as: 'service', query: { id: 1 } },
  'pages/salesManage/myTeam/index': { as: 'manager', query: { is_manager: true, pharmacy_id: 1 } },
  'pages/salesManage/resign/searchStaff': { as: 'manager', query: { pharmacy_id: 1 } },
  'pages/salesManage/resign/connectCustomer': {
    as: 'manager',
    query: {
      resign: { name: '周小禾', phone: '13900000002', phone_user_id: 105 },
      receiver: { name: '林小满', phone: '13900000004', phone_user_id: 107 },
    },
  },
  'pages/salesManage/productLink/index': {
    as: 'service',
    query: { pharmacy_id: 1, currentStoreName: '栖禾大药房（西湖店）', manager_name: '陈晓岚' },
  },
  'pages/salesManage/productLink/components/choosePharmacy': { as: 'service', query: { pharmacy_id: 1 } },
  'pages/salesManage/productLink/components/packageDetails': { as: 'service', query: { id: 5001 } },
  'pages/salesManage/productLink/components/shareProductDetails': { as: 'newcomer', query: { package_id: 5002 } },
  'pages/salesManage/productLink/components/confirmOrder': { as: 'customer', query: { quote_id: 5002 } },
  'pages/salesManage/productLink/components/patientInfo': { as: 'newcomer', query: { quote_id: 5002 } },
  'pages/salesManage/productLink/components/shippingAddress': { as: 'customer' },
  'pages/salesManage/productLink/components/productItem': {},

  // Pharmacy
  'pages/pharmacy/info': { as: 'admin' },
  'pages/pharmacy/aptitude': { as: 'admin' },
  'pages/pharmacy/qrcode': { as: 'admin' },
  'pages/pharmacy/withdrawal/index': { as: 'admin' },
  'pages/pharmacy/withdrawal/record': { as: 'admin' },
  'pages/pharmacy/productShelf/index': { as: 'admin' },
  'pages/pharmacy/productShelf/detail': { as: 'admin', query: { pharmacy_id: 1, quote_id: 1011 } },
  'pages/pharmacy/combo/index': { as: 'admin' },
  'pages/pharmacy/combo/edit': { as: 'admin', query: { id: 5001 } },
  'pages/pharmacy/combo/healthInfo': { as: 'admin', query: { id: 5001 } },
  'pages/pharmacy/combo/comp/choose': { as: 'admin', query: { mode: 1 } },
  'pages/pharmacy/order/index': { as: 'admin' },
  'pages/pharmacy/order/detail': { as: 'admin', query: { id: 79 } },
  'pages/pharmacy/sale/index': { as: 'admin' },
  'pages/pharmacy/sale/team/detail': { as: 'admin', query: { manager_id: 20031 } },
  'pages/mine/subPackages/pickupOrder/index': { as: 'admin' },
  'pages/mine/subPackages/deliveryVerification/index': { as: 'admin' },
  'pages/mine/subPackages/writeOffRecord/index': { as: 'admin' },
  'pages/mine/subPackages/dashboard/index': { as: 'admin' },
  'pages/mine/subPackages/dashboard/detail': { as: 'admin' },
  'pages/merchantTransfer/merchantTransfer': { as: 'admin', query: { app_id: 7001, pharmacy_id: 1 } },
  'pages/redpacketRecharge/index': { as: 'manager' },

  // Workbench
  'pages/prescription/writer': { query: { exten: 8001, customField: { recipe_id: 2, uuid: 201 } } },
  'pages/prescription/medicine': {},
  'pages/mine/subPackages/healthFormReview/index': { query: { exten: 8001, customField: { id: 1 } } },
  'pages/mine/subPackages/doctorRecordReview/index': { query: { exten: 8001, customField: { id: 5 } } },
  'pages/mine/subPackages/doctorRecordReview/detail': {
    query: {
      data: {
        comboType: '选择套餐',
        medicine_name: '缬沙坦胶囊',
        product_name: '康沐',
        spec: '80mg*14粒',
        type: 'RX',
        num: 3,
        indication: '用于高血压。',
        category_1: '慢病用药',
        disease: '高血压',
        unit: '盒',
        producer: '浙江康沐制药有限公司',
        image: '/media/product/缬沙坦胶囊.svg',
      },
    },
  },
  'pages/mine/subPackages/healthConsultation/index': { query: { exten: 8001, customField: { id: 1, uuid: 201 } } },
  'pages/mine/subPackages/healthConsultation/forShare': { as: 'service', query: { record_id: 1 } },
}
