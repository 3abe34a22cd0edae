export { default as MemberAvatar } from './components/MemberAvatar.vue'
export { MEMBER_CHOOSER_PATH, MemberMode, openMemberEditor, Relation, relationLabel } from './members'
