export { hasOnlineDoctor, isDoctorOnline, skillGroupOfProduct } from './onlineDoctors'
