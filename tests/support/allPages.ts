import assert from 'node:assert'
import { readFileSync } from 'node:fs'
import { pageSamples } from './pageSamples'

const { pages } = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }

const sampleOf = (route: string) => pageSamples[route] ?? assert.fail(`${route} needs a row in pageSamples.ts`)

/** Every page of the route table, with the way to open it. A new page joins by itself. */
export const allPages = pages.map(({ path }) => ({ path: `/${path}`, sample: () => sampleOf(path) }))
