export { holdInput, holdsInput, holdUser, isUserHeld, mayLeadAway } from '@/platform/leadAway'
