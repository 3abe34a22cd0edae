export type Permission = 'album' | 'camera' | 'microphone'

export interface PermissionService {
  /** Resolves with whether the user granted it. */
  request(permission: Permission): Promise<boolean>
  /** Opens this app's page in the system settings. */
  openSettings(): void
}
