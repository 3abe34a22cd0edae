export interface AlbumService {
  /** Saves a local picture. A refusal for lack of the permission has the code "denied". */
  save(filePath: string): Promise<void>
}
