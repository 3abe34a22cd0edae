/** The system's sheet for handing something to any other app. */
export interface ShareSheetService {
  isAvailable(): boolean
  shareText(content: { text: string; link?: string }): Promise<void>
  shareImage(filePath: string): Promise<void>
}
