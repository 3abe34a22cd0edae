/**
 * Gathers the routes of the trainee pages in one table, built mostly from two shared prefixes; a
 * changed prefix moves every route built on it, while `binding` is written out in full.
 */
const FILES = '/pages/live/files'
const SUB_PAGES = `${FILES}/studentList/sub_pages`

export const TraineePath = {
  details: `${SUB_PAGES}/studentDetails`,
  remarks: `${SUB_PAGES}/settingsRemark`,
  handover: `${FILES}/studentList/handover`,
  history: `${FILES}/studentList/classHistory`,
  binding: '/pages/salesManage/bindShare/index',

  recipients: `${FILES}/groupSendHelper/index`,
  groupSend: `${FILES}/groupSendChat/index`,

  tags: `${SUB_PAGES}/studentLabel`,
  newTag: `${SUB_PAGES}/addTagMembers`,
  tag: `${SUB_PAGES}/labelDetails`,
  editTags: `${SUB_PAGES}/managementTags`,
  cleanTags: `${SUB_PAGES}/managementLabels`,
  chooseTags: `${SUB_PAGES}/studentTags`,
} as const
