/** Hides the middle of the first run of eleven digits. A text without one, or masked already, stays as it is. */
export function maskPhone(phone: string | number | null | undefined): string {
  return String(phone ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')
}
