// Each module registers its handlers and controls as it loads.
import './appServices'
import './imCredentials'
import './messaging'
import './catalogue'
import '../media/streams'
// Uploads and sharing
import './addresses'
import './objectStorage'
import './shareLinks'
import './uploads'
import './signIn'
import './account'
import './liveRooms'
