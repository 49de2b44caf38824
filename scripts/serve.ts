/** Serves both editions and the local training service from one address. */
import type { RequestListener } from 'node:http'
import { createServer } from 'node:http'
import process from 'node:process'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { createService } from '../service'
import { buildEditions, makeArt, phoneEditions, writeSettings } from './build'

export interface Serving {
  port: number
  /** From the sources, with hot reload, in place of the built editions. */
  dev?: boolean
  /** With new demonstration data. */
  fresh?: boolean
}

export async function serve({ port, dev = false, fresh = false }: Serving) {
  writeSettings()
  await makeArt()
  if (!dev)
    await buildEditions()

  const service = await createService({ fresh })
  const server = createServer(dev ? await sources(service) : getRequestListener(built(service).fetch))
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))

  console.log(`
  学生端  http://localhost:${port}/student/   student1 … student30
  教师端  http://localhost:${port}/teacher/   teacher1, teacher2
  密码    123456

  Ctrl-C ends it.`)

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => {
      console.log()
      server.close()
      server.closeAllConnections()
      void service.close().then(() => process.exit(0))
    })
  }
}

type Service = Awaited<ReturnType<typeof createService>>

function built(service: Service) {
  const app = new Hono()
  app.use(compress())
  for (const edition of phoneEditions) {
    app.get(`/${edition}`, context => context.redirect(`/${edition}/`))
    app.use(`/${edition}/*`, serveStatic({
      root: 'dist',
      // Names in assets/ change with their content; everything else is asked for again.
      onFound: (path, context) => context.header('Cache-Control', path.includes('/assets/') ? 'max-age=31536000, immutable' : 'no-cache'),
    }))
  }
  app.get('/', context => context.redirect('/student/'))
  app.route('/', service.app)
  return app
}

async function sources(service: Service): Promise<RequestListener> {
  const { createServer } = await import('vite')
  const listener = getRequestListener(service.app.fetch)
  const editions: Record<string, RequestListener> = {}
  for (const [index, edition] of phoneEditions.entries()) {
    process.env.VITE_EDITION = edition
    const { middlewares } = await createServer({
      base: `/${edition}/`,
      cacheDir: `.cache/vite-${edition}`,
      server: { middlewareMode: true, hmr: { port: 24678 + index } },
    })
    editions[edition] = middlewares
  }
  return (request, response) => {
    const edition = request.url?.split('/')[1] ?? ''
    if (edition === '')
      response.writeHead(302, { location: '/student/' }).end()
    else
      (editions[edition] ?? listener)(request, response)
  }
}
