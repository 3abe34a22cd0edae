export { default as PictureList } from './components/PictureList.vue'
export { uploadToOss } from './ossUpload'
export { toOssThumbnailUrl } from './thumbnail'
export { uploadPicture } from './uploadPicture'
