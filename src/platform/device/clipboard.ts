export interface ClipboardService {
  read(): Promise<string>
  /** Shows nothing by itself. */
  write(text: string): Promise<void>
}
