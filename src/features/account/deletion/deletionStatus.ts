import { apiRequest } from '@/common/request'

/** What the server says of the user's request to delete the account; undefined without one. */
export const fetchDeletionStatus = async () => (await apiRequest('getDestroyUserStatus')).data?.status
