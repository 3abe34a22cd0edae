import {
  ArrowLeftRight,
  BookOpenText,
  Boxes,
  Building2,
  ChartColumn,
  ClipboardCheck,
  ClipboardList,
  Download,
  FileBadge,
  FileText,
  FileUp,
  FolderHeart,
  Gift,
  HandCoins,
  Handshake,
  Headset,
  Info,
  MapPin,
  MessageSquareWarning,
  MonitorPlay,
  Package,
  PackageCheck,
  PackagePlus,
  Pill,
  ReceiptText,
  RotateCcw,
  ScanLine,
  Settings,
  ShieldCheck,
  ShoppingBag,
  Star,
  Store,
  Ticket,
  Truck,
  UserRoundCheck,
  UsersRound,
  Video,
  Wallet,
  WalletCards,
} from 'lucide-static'
import { STORE_ORDERS_PATH } from '@/features/orders/medicineOrders/paths'
import type { RoleName } from '@/utils/roles'

export interface MenuItem {
  name: string
  icon: string
  /** Left out where a tap runs an action on the tab itself. */
  path?: string
}

export interface MineMenuEntry extends MenuItem {
  key: number
  params?: Record<string, string>
  /** Shown only to those who hold one of these roles. */
  role?: readonly RoleName[]
  requireLogin?: boolean
  /** Hidden on iOS from users without a WeChat id. */
  requireWechatOnIos?: boolean
  /** The roles that see it on iOS even without a WeChat id. */
  iosStaffRoles?: readonly RoleName[]
}

/** The entries with a rule or an action of their own. */
export const MenuKey = {
  redPackets: 12,
  withdrawal: 16,
  privacy: 18,
  agreement: 19,
  system: 21,
  writeOff: 25,
  inviteInstitution: 28,
  inviteStore: 29,
} as const

const MINE = '/pages/mine/subPackages'
const LIVE = '/pages/live/files'
const STAFF: RoleName[] = ['manager', 'customer_service', 'shop', 'pharmacy_admin']

export const FAVOURITES_PATH = `${MINE}/myCollection/index?mode=1`
export const HISTORY_PATH = `${MINE}/myCollection/index?mode=2`

export const COMMON_MENU: MineMenuEntry[] = [
  { key: 1, name: '收货地址', icon: MapPin, path: `${MINE}/address/index`, requireLogin: true },
  { key: 2, name: '我的收藏', icon: Star, path: FAVOURITES_PATH, requireLogin: true },
  { key: 3, name: '优惠券', icon: Ticket, path: `${MINE}/myCoupon/index`, requireLogin: true },
  {
    key: 4,
    name: '我的投诉',
    icon: MessageSquareWarning,
    path: `${MINE}/myComplain/index`,
    requireLogin: true,
    requireWechatOnIos: true,
  },
  {
    key: 5,
    name: '在线客服',
    icon: Headset,
    path: '/pages/webView/index',
    params: { type: 'service', urlTitle: '咨询客服' },
    requireWechatOnIos: true,
  },
  { key: MenuKey.redPackets, name: '红包记录', icon: Gift, path: `${LIVE}/qhLiveRoom/redPacket` },
  {
    key: 22,
    name: '直播列表',
    icon: MonitorPlay,
    path: `${LIVE}/liveTopicList/index`,
    requireLogin: true,
    requireWechatOnIos: true,
    iosStaffRoles: ['admin', 'manager', 'customer_service'],
  },
  { key: MenuKey.privacy, name: '隐私政策', icon: ShieldCheck },
  { key: MenuKey.agreement, name: '用户协议', icon: FileText },
  { key: 20, name: '应用设置', icon: Settings, path: `${MINE}/appSetting/index` },
  { key: 6, name: '关于我们', icon: Info, path: `${MINE}/aboutApp/index` },
  { key: MenuKey.inviteInstitution, name: '邀请机构', icon: Building2 },
  { key: MenuKey.inviteStore, name: '邀请门店', icon: Store },
]

export const STAFF_MENU: MineMenuEntry[] = [
  { key: 10, name: '栏目', icon: BookOpenText, path: `${LIVE}/column/index`, role: STAFF },
  { key: 13, name: '学员列表', icon: UsersRound, path: `${LIVE}/studentList/index`, role: STAFF },
  { key: 14, name: '学员审核', icon: UserRoundCheck, path: `${LIVE}/studentReview/index`, role: STAFF },
  {
    key: 7,
    name: '销售管理',
    icon: Handshake,
    path: '/pages/salesManage/custoService/index',
    role: ['manager', 'customer_service'],
  },
  { key: 23, name: '直播中心', icon: Video, path: `${LIVE}/liveCenter/index`, role: STAFF },
  { key: 24, name: 'APP下载', icon: Download, path: `${MINE}/appDownload/index`, role: STAFF },
  { key: MenuKey.system, name: '系统切换', icon: ArrowLeftRight },
  { key: MenuKey.withdrawal, name: '红包提现小程序', icon: HandCoins, role: STAFF },
  { key: 26, name: '红包账户充值', icon: WalletCards, path: '/pages/redpacketRecharge/index', role: ['manager'] },
  {
    key: 27,
    name: '数据看板',
    icon: ChartColumn,
    path: `${MINE}/dashboard/index`,
    role: ['manager', 'shop', 'pharmacy_admin', 'admin', 'super_admin'],
  },
  { key: 15, name: '建档管理', icon: FolderHeart, path: `${LIVE}/studentList/archiveManagement`, role: ['admin'] },
  { key: MenuKey.writeOff, name: '核销', icon: ScanLine, role: STAFF },
  { key: 34, name: '自提订单', icon: ShoppingBag, path: `${MINE}/pickupOrder/index`, role: STAFF },
  { key: 35, name: '核销记录', icon: ClipboardList, path: `${MINE}/writeOffRecord/index`, role: STAFF },
  {
    key: 36,
    name: '提货核销',
    icon: PackageCheck,
    path: `${MINE}/deliveryVerification/index`,
    role: ['manager', 'shop', 'pharmacy_admin'],
  },
]

export const SHOP_MENU: MenuItem[] = [
  { name: '药店商品', icon: Pill, path: '/pages/pharmacy/info?sortType=compre' },
  { name: '药店资质', icon: FileBadge, path: '/pages/pharmacy/info' },
  { name: '产品上架', icon: PackagePlus, path: '/pages/pharmacy/productShelf/index' },
  { name: '药店订单', icon: ReceiptText, path: STORE_ORDERS_PATH },
  { name: '上传资质', icon: FileUp, path: '/pages/pharmacy/aptitude' },
  { name: '套餐管理', icon: Boxes, path: '/pages/pharmacy/combo/index' },
  { name: '营销团队', icon: UsersRound, path: '/pages/pharmacy/sale/index' },
]

/** `type` is the place of the order list's tab. */
export const ORDER_SHORTCUTS = [
  { name: '待付款', icon: Wallet, type: 1 },
  { name: '待确认', icon: ClipboardCheck, type: 2 },
  { name: '待发货', icon: Package, type: 3 },
  { name: '待收货', icon: Truck, type: 4 },
  { name: '售后', icon: RotateCcw, type: 5 },
]
