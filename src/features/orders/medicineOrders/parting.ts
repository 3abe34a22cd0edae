// A page that is done shows its toast, with taps blocked, until it has gone back.
export const LEAVE_AFTER_MS = 1000
export const PARTING_TOAST = { duration: 1100, mask: true }
