/** Serves both editions and the local training service from one address. */
import type { RequestListener, Server } from 'node:http'
import { statSync } from 'node:fs'
import { createServer } from 'node:http'
import process from 'node:process'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { etag } from 'hono/etag'
import { createService } from '../service'
import { claim } from '../service/claim'
import { buildEditions, makeArt, phoneEditions } from './build'

interface Serving {
  port: number
  /** The address to listen on. */
  host: string
  /** From the sources, with hot reload, in place of the built editions. */
  dev: boolean
  /** With new demonstration data. */
  fresh: boolean
}

/** What `npm start` and `npm run dev` do once the packages are there. */
export async function serve({ port, host, dev, fresh }: Serving) {
  // First, so that nobody waits for a build to hear that the data can't be read.
  await claim('.data')
  const service = createService({ fresh })
  await makeArt()
  if (!dev)
    await buildEditions()

  const server = await listen(port, dev ? await fromSources(service, host) : editions(service), host)
  console.log(`
  学生端  http://localhost:${port}/student/   student1 … student30
  教师端  http://localhost:${port}/teacher/   teacher1, teacher2
  密码    123456

  Ctrl-C ends it.`)

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => {
      console.log()
      // An answered change is on the disk already.
      server.close(() => process.exit(0))
      server.closeAllConnections()
    })
  }
}

export function listen(port: number, site: Hono | RequestListener, host = 'localhost'): Promise<Server> {
  const server = createServer(site instanceof Hono ? getRequestListener(site.fetch) : site)
  return new Promise((resolve, reject) => server.once('error', reject).listen(port, host, () => resolve(server)))
}

/** The built editions with the service beside them. */
export function editions(service: Hono) {
  const app = new Hono()
  app.use(compress())
  app.get('/', context => context.redirect('/student/'))
  for (const edition of phoneEditions) {
    app.get(`/${edition}`, context => context.redirect(`/${edition}/`))
    app.use(`/${edition}/*`, etag(), serveStatic({
      root: 'dist',
      // Names in assets/ change with their content. Everything else is asked about, and sent again when it has changed.
      onFound(path, context) {
        const { mtimeMs, size } = statSync(path)
        context.header('ETag', `W/"${size}-${Math.round(mtimeMs)}"`)
        context.header('Cache-Control', path.includes('/assets/') ? 'max-age=31536000, immutable' : 'no-cache')
      },
    }))
  }
  return app.route('/', service)
}

async function fromSources(service: Hono, host: string): Promise<RequestListener> {
  const { createServer } = await import('vite')
  const servers = new Map<string, RequestListener>()
  for (const edition of phoneEditions) {
    const { middlewares } = await createServer({
      mode: edition,
      base: `/${edition}/`,
      cacheDir: `node_modules/.vite/${edition}`,
      // Only what a page is made of: the data of the service lie in the same folder.
      server: { middlewareMode: true, ws: { host, port: 24678 + servers.size }, fs: { allow: ['index.html', 'src', 'node_modules'] } },
    })
    servers.set(edition, middlewares)
  }
  const rest = getRequestListener(service.fetch)
  return (request, response) => {
    const edition = request.url!.split('/')[1]!
    if (edition)
      (servers.get(edition) ?? rest)(request, response)
    else
      response.writeHead(302, { location: '/student/' }).end()
  }
}
