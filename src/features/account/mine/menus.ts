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
  path?: string
}

/** What an entry without a page does on the tab itself. */
type MenuAction = 'privacy' | 'agreement' | 'withdrawal' | 'system' | 'writeOff' | 'inviteInstitution' | 'inviteStore'

export interface MineMenuEntry extends MenuItem {
  action?: MenuAction
  params?: Record<string, string>
  /** Shown only to those who hold one of these roles. */
  role?: readonly RoleName[]
  requireLogin?: boolean
  /** Shown only while red packets wait for the user, and never on iOS. */
  requireRedPackets?: boolean
  /** Hidden on iOS from users without a WeChat id. */
  requireWechatOnIos?: boolean
  /** The roles that see it on iOS even without a WeChat id. */
  iosStaffRoles?: readonly RoleName[]
}

const MINE = '/pages/mine/subPackages'
const LIVE = '/pages/live/files'
const STAFF: RoleName[] = ['manager', 'customer_service', 'shop', 'pharmacy_admin']

export const FAVOURITES_PATH = `${MINE}/myCollection/index?mode=1`
export const HISTORY_PATH = `${MINE}/myCollection/index?mode=2`

export const COMMON_MENU: MineMenuEntry[] = [
  { name: '收货地址', icon: MapPin, path: `${MINE}/address/index`, requireLogin: true },
  { name: '我的收藏', icon: Star, path: FAVOURITES_PATH, requireLogin: true },
  { name: '优惠券', icon: Ticket, path: `${MINE}/myCoupon/index`, requireLogin: true },
  {
    name: '我的投诉',
    icon: MessageSquareWarning,
    path: `${MINE}/myComplain/index`,
    requireLogin: true,
    requireWechatOnIos: true,
  },
  {
    name: '在线客服',
    icon: Headset,
    path: '/pages/webView/index',
    params: { type: 'service', urlTitle: '咨询客服' },
    requireWechatOnIos: true,
  },
  { name: '红包记录', icon: Gift, path: `${LIVE}/qhLiveRoom/redPacket`, requireRedPackets: true },
  {
    name: '直播列表',
    icon: MonitorPlay,
    path: `${LIVE}/liveTopicList/index`,
    requireLogin: true,
    requireWechatOnIos: true,
    iosStaffRoles: ['admin', 'manager', 'customer_service'],
  },
  { name: '隐私政策', icon: ShieldCheck, action: 'privacy' },
  { name: '用户协议', icon: FileText, action: 'agreement' },
  { name: '应用设置', icon: Settings, path: `${MINE}/appSetting/index` },
  { name: '关于我们', icon: Info, path: `${MINE}/aboutApp/index` },
  { name: '邀请机构', icon: Building2, action: 'inviteInstitution' },
  { name: '邀请门店', icon: Store, action: 'inviteStore' },
]

export const STAFF_MENU: MineMenuEntry[] = [
  { name: '栏目', icon: BookOpenText, path: `${LIVE}/column/index`, role: STAFF },
  { name: '学员列表', icon: UsersRound, path: `${LIVE}/studentList/index`, role: STAFF },
  { name: '学员审核', icon: UserRoundCheck, path: `${LIVE}/studentReview/index`, role: STAFF },
  {
    name: '销售管理',
    icon: Handshake,
    path: '/pages/salesManage/custoService/index',
    role: ['manager', 'customer_service'],
  },
  { name: '直播中心', icon: Video, path: `${LIVE}/liveCenter/index`, role: STAFF },
  { name: 'APP下载', icon: Download, path: `${MINE}/appDownload/index`, role: STAFF },
  { name: '系统切换', icon: ArrowLeftRight, action: 'system' },
  { name: '红包提现小程序', icon: HandCoins, action: 'withdrawal', role: STAFF },
  { name: '红包账户充值', icon: WalletCards, path: '/pages/redpacketRecharge/index', role: ['manager'] },
  {
    name: '数据看板',
    icon: ChartColumn,
    path: `${MINE}/dashboard/index`,
    role: ['manager', 'shop', 'pharmacy_admin', 'admin', 'super_admin'],
  },
  { name: '建档管理', icon: FolderHeart, path: `${LIVE}/studentList/archiveManagement`, role: ['admin'] },
  { name: '核销', icon: ScanLine, action: 'writeOff', role: STAFF },
  { name: '自提订单', icon: ShoppingBag, path: `${MINE}/pickupOrder/index`, role: STAFF },
  { name: '核销记录', icon: ClipboardList, path: `${MINE}/writeOffRecord/index`, role: STAFF },
  {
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

/** Named as the tabs of the order list. */
export const ORDER_SHORTCUTS = [
  { name: '待付款', icon: Wallet },
  { name: '待确认', icon: ClipboardCheck },
  { name: '待发货', icon: Package },
  { name: '待收货', icon: Truck },
  { name: '售后', icon: RotateCcw },
]
