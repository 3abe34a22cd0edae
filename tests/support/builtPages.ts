import assert from 'node:assert'
import { readFileSync } from 'node:fs'
import { pageSamples } from './pageSamples'

const { pages } = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }

const isBuilt = (route: string) =>
  !readFileSync(`src/pages/${route.replace(/^pages\//, '')}.vue`, 'utf8').includes('UnbuiltPage')

const sampleOf = (route: string) => pageSamples[route] ?? assert.fail(`${route} needs a row in pageSamples.ts`)

/** Every page of the route table that is built, with the way to open it. A new page joins by itself. */
export const builtPages = pages
  .filter(({ path }) => isBuilt(path))
  .map(({ path }) => ({ path: `/${path}`, sample: () => sampleOf(path) }))
