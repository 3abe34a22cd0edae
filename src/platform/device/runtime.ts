export interface AppVersionInfo {
  version: string
  versionCode: string
}

/** The addresses through which the app was last opened. */
export interface WakeArguments {
  launchArguments: string
  /** A universal link or an app link. */
  appLink: string
}

/** The installed app as the system sees it. */
export interface RuntimeService {
  /** The platform name that the system reports. A HarmonyOS phone that runs Android packages says "android". */
  platform(): string
  /**
   * Android and iOS hand over the launch arguments once, so that no later opening brings them again. An app link, and
   * everything on HarmonyOS, stays the same until something opens the app anew.
   */
  takeWakeArguments(): WakeArguments
  /** Hears of every link through which the app is opened, also of one that was tapped before. HarmonyOS tells nothing. */
  onLinkTap(listener: () => void): void
  version(): Promise<AppVersionInfo>
  /** Installs a downloaded package, also over the same version. */
  install(filePath: string): Promise<void>
  /** The manifest allows landscape for full-screen video alone; the pages stay upright. */
  lockPortrait(): void
  restart(): void
  openStore(url: string): Promise<void>
  /** Hands a link to the app that it belongs to; rejects when there is none. */
  openLink(url: string): Promise<void>
}
