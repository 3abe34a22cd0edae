// Each module registers its handlers and controls as it loads.
import '../media/streams'

import './account/account'
import './account/addresses'
import './account/captcha'
import './account/collections'
import './account/complaints'
import './account/mine'
import './account/notices'
import './account/signIn'

import './app/appServices'
import './app/legal'

import './archives/archives'
import './archives/shares'
import './archives/wizard'

import './courses/courses'
import './courses/knowledge'
import './courses/rewards'
import './courses/rooms'

import './health/consultations'
import './health/doctors'
import './health/family'
import './health/healthRecords'

import './live/liveActivities'
import './live/liveActivityControls'
import './live/liveCentre'
import './live/liveChat'
import './live/liveControls'
import './live/liveModeration'
import './live/liveRooms'
import './live/liveShelf'

import './messaging/calls'
import './messaging/chat'
import './messaging/imCredentials'
import './messaging/messaging'
import './messaging/webChat'

import './orders/mallAfterSales'
import './orders/mallOrderLists'
import './orders/mallOrders'
import './orders/medicineAfterSales'
import './orders/medicineOrders'
import './orders/transfers'
import './orders/writeOff'

import './pharmacy/packages'
import './pharmacy/profiles'
import './pharmacy/quotes'

import './sales/members'
import './sales/team'
import './sharing/objectStorage'
import './sharing/shareLinks'
import './sharing/uploads'

import './shop/cart'
import './shop/catalogue'
import './shop/home'

import './trainees/applications'
import './trainees/labels'
import './trainees/students'

import './workbench/recipes'
import './workbench/seats'
import './workbench/shareReviews'
