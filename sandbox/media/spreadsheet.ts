/*
 * Builds an xlsx workbook in memory as an uncompressed ZIP archive of XML parts. The rows become
 * sheet XML first, then zip wraps each part in a local header, gathers a matching directory record
 * for it, and closes the archive with the end record. Relations tie the parts together: the
 * package points to the workbook, and the workbook to its single sheet.
 */
import { crc32 } from 'node:zlib'

export const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

type Cell = string | number

const SCHEMAS = 'http://schemas.openxmlformats.org'
const SHEET_PARTS = 'application/vnd.openxmlformats-officedocument.spreadsheetml'
/** 1 January 1980, the earliest day of the format. */
const ZIP_DATE = 0x21

/**
 * Writes each value as a little-endian field of the given width by keeping the first bytes of its
 * 32-bit form, so [2, 0x21] gives the bytes 21 00. This relies on a little-endian platform, and
 * higher bytes of a value too big for its field are dropped.
 */
function pack(...fields: [bytes: number, value: number][]) {
  return Buffer.concat(fields.map(([bytes, value]) => Buffer.from(Uint32Array.of(value).buffer).subarray(0, bytes)))
}

/** An archive without compression. */
function zip(files: Record<string, string>) {
  const entries: Buffer[] = []
  const directory: Buffer[] = []
  for (const [path, text] of Object.entries(files)) {
    const name = Buffer.from(path)
    // Sizes and checksum are taken from the encoded bytes, declaration included, because a Chinese
    // character counts as one in a string but as three in UTF-8.
    const data = Buffer.from(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${text}`)
    // Read before this entry is pushed, so it is the position where the local header will start: 0
    // for the first file, then the total length of the entries before it.
    const offset = Buffer.concat(entries).length
    // Local header and directory record share this run of fields, which keeps the two in
    // agreement. The last field spans four bytes, the name length and the length of the extra data
    // after it, which stays zero for short names.
    const facts = pack(
      [2, 20],
      [4, 0],
      [2, 0],
      [2, ZIP_DATE],
      [4, crc32(data)],
      [4, data.length],
      [4, data.length],
      [4, name.length],
    )
    entries.push(Buffer.concat([pack([4, 0x04034b50]), facts, name, data]))
    directory.push(Buffer.concat([pack([4, 0x02014b50], [2, 20]), facts, Buffer.alloc(10), pack([4, offset]), name]))
  }
  const [body, index] = [Buffer.concat(entries), Buffer.concat(directory)]
  const end = pack(
    [4, 0x06054b50],
    [4, 0],
    [2, entries.length],
    [2, entries.length],
    [4, index.length],
    [4, body.length],
    [2, 0],
  )
  return Buffer.concat([body, index, end])
}

/**
 * Turns each markup character into a numeric reference, for example < into &#60;, so that text
 * can't open a tag.
 */
const escaped = (text: string) => text.replace(/[<>&]/g, (char) => `&#${char.charCodeAt(0)};`)

/**
 * Text is stored inside its own cell, so the archive needs no shared string part. Numbers go in
 * unquoted and stay numeric in the sheet.
 */
const cellXml = (cell: Cell) =>
  typeof cell === 'number' ? `<c><v>${cell}</v></c>` : `<c t="inlineStr"><is><t>${escaped(cell)}</t></is></c>`

/**
 * The fixed rId1 must match the r:id of the sheet in the workbook. Targets are relative to the
 * folder of the part that owns the relation, hence no xl/ before worksheets.
 */
const relation = (type: string, target: string) =>
  `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">
    <Relationship Id="rId1" Type="${SCHEMAS}/officeDocument/2006/relationships/${type}" Target="${target}"/>
  </Relationships>`

/** An xlsx file of one sheet. */
export const spreadsheet = (title: string, rows: Cell[][]) =>
  zip({
    '[Content_Types].xml': `<Types xmlns="${SCHEMAS}/package/2006/content-types">
      <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
      <Override PartName="/xl/workbook.xml" ContentType="${SHEET_PARTS}.sheet.main+xml"/>
      <Override PartName="/xl/worksheets/sheet1.xml" ContentType="${SHEET_PARTS}.worksheet+xml"/>
    </Types>`,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'worksheets/sheet1.xml'),
    'xl/workbook.xml': `<workbook xmlns="${SCHEMAS}/spreadsheetml/2006/main" xmlns:r="${SCHEMAS}/officeDocument/2006/relationships">
      <sheets><sheet name="${escaped(title)}" sheetId="1" r:id="rId1"/></sheets>
    </workbook>`,
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${SCHEMAS}/spreadsheetml/2006/main">
      <sheetData>${rows.map((row) => `<row>${row.map(cellXml).join('')}</row>`).join('')}</sheetData>
    </worksheet>`,
  })
