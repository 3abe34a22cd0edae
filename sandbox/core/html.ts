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
        a {
          color: #7a5220;
        }
        h2 {
          margin: 2rem 0 0.5rem;
        }
        h3,
        p,
        ol {
          margin: 0.4rem 0;
        }
        section,
        details {
          margin: 0.6rem 0;
          padding: 0.6rem 1rem;
          border-radius: 0.6rem;
          background: #fff;
        }
        summary {
          font-weight: 600;
          cursor: pointer;
        }
        details form {
          padding: 0.4rem 0 0.7rem;
          border-top: 1px solid #e3dacb;
        }
        details form label {
          display: inline-block;
          margin: 0 1rem 0.4rem 0;
        }
        details button {
          padding: 0.2rem 1rem;
        }
        details :is(input, select, textarea) {
          max-width: 80vw;
          font: inherit;
          field-sizing: content;
        }
        details input:not([type='checkbox']) {
          min-width: 4rem;
        }
        textarea {
          box-sizing: border-box;
          width: 100%;
        }
      </style>
      <h1>${title}</h1>
      ${body}
    </html>`
