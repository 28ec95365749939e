import { basename } from 'node:path'

/** A document of two pages that names itself. */
export function demoPdf(path: string): Buffer {
  const title = basename(path, '.pdf').replace(/[^ -~]|[()\\]/g, '')
  return makePdf([title, `${title}, page 2`])
}

/** A document with a page for each title. `ballast` makes every page heavier by so many bytes. */
export function makePdf(titles: readonly string[], ballast = 0): Buffer {
  const pages = titles.map(
    (title) =>
      `BT /F1 24 Tf 60 760 Td (${title}) Tj 0 -32 Td /F1 12 Tf (Ridgeline Civil) Tj ET\n%${'.'.repeat(ballast)}`,
  )
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Kids [${pages.map((_, i) => `${4 + i} 0 R`).join(' ')}] /Count ${pages.length} >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    // Together, as most programs write them: a reader looks for the last page before it shows the first.
    ...pages.map(
      (_, i) =>
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${4 + pages.length + i} 0 R ` +
        '/Resources << /Font << /F1 3 0 R >> >> >>',
    ),
    ...pages.map((content) => `<< /Length ${content.length} >>\nstream\n${content}\nendstream`),
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, i) => {
    const place = file.length
    file += `${i + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const count = objects.length + 1
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}`
  const end = `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  return Buffer.from(file + table + end, 'latin1')
}
