export { useCoursePicker } from './useCoursePicker'
