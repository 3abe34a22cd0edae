import { html } from 'hono/html'

/** The frame of the sandbox's own plain pages. */
export const plainPage = (title: string, body: unknown) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <link rel="icon" href="data:," />
      <title>${title}</title>
      <style>
        body {
          max-width: 56rem;
          margin: auto;
          padding: 1rem;
          font:
            16px/1.6 system-ui,
            sans-serif;
          color: #2b2620;
          background: #f7f4f0;
        }
        table {
          width: 100%;
          border-collapse: collapse;
        }
        th,
        td {
          padding: 0.4rem;
          border-bottom: 1px solid #e3dacb;
          text-align: left;
          overflow-wrap: anywhere;
        }
        button {
          padding: 0.5rem 1.25rem;
          border: 0;
          border-radius: 2rem;
          font: inherit;
          color: #fff;
          background: #8f6428;
        }
        textarea {
          box-sizing: border-box;
          width: 100%;
        }
      </style>
      <h1>${title}</h1>
      ${body}
    </html>`
