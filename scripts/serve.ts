/** Starts a web server for both editions and the local training service. */
import type { MiddlewareHandler } from 'hono'
import type { RequestListener, Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { existsSync, statSync } from 'node:fs'
import { createServer } from 'node:http'
import { isIPv6 } from 'node:net'
import { networkInterfaces } from 'node:os'
import process from 'node:process'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { etag } from 'hono/etag'
import { loadOnce } from '@/utils/loadOnce'
import { createService } from '../service'
import { Database } from '../service/database'
import { lockDataFolder } from '../service/dataFolderLock'
import { createSpokenClip } from '../service/speech'
import { buildStudentAndTeacherEditions, createPicturesAndSounds, phoneEditions } from './build'

interface ServerOptions {
  port: number
  /** Address on which the server listens. */
  host: string
  /** Serves the source files with hot reload instead of the built editions. */
  dev: boolean
  /** Replaces the stored data with new demonstration data. */
  fresh: boolean
}

/** Returns the addresses at which browsers can open a server that listens on `host`. */
export function getReachableAddresses(server: Server, host: string): string[] {
  // Not `host`, because it may be a short form such as "0".
  const { address: usedAddress } = server.address() as AddressInfo
  if (usedAddress !== '0.0.0.0' && usedAddress !== '::')
    return [isIPv6(host) ? `[${host}]` : host]
  const allAddresses = Object.values(networkInterfaces()).flatMap(addresses => addresses ?? [])
  // IPv4 addresses are enough: they also work if the server listens on "::".
  const networkAddresses = allAddresses.filter(({ family, internal }) => family === 'IPv4' && !internal)
  return ['localhost', ...networkAddresses.map(({ address }) => address)]
}

/** Creates everything that is missing or outdated, and starts the server. Run by `npm start` and `npm run dev`. */
export async function startServer({ port, host, dev, fresh }: ServerOptions): Promise<void> {
  lockDataFolder('.data')
  // Open the stored data before the build, so that the user doesn't wait for the build if the data is unusable. But
  // replace it only after the build, because the build may fail.
  const serviceWithStoredData = fresh ? undefined : createService()
  await createPicturesAndSounds()
  if (!dev)
    await buildStudentAndTeacherEditions()
  const service = serviceWithStoredData ?? createService({ fresh })

  const server = createServer()
  const site = dev ? await createDevSite(service, server) : createProductionSite(service)
  await startHttpServer(port, site, host, server)
  const editions = getReachableAddresses(server, host).map(address => `
  学生端  http://${address}:${port}/student/   student1 … student30
  教师端  http://${address}:${port}/teacher/   teacher1, teacher2`)
  console.log(`${editions.join('\n')}
  密码    123456

  Press Ctrl-C to stop the server.`)
  completeDataFileOnExit('.data/service.sqlite')
  // Starts the speech program now, so that the first child who listens to numbers doesn't wait for it. If this
  // fails, the other requests still work.
  createSpokenClip('一', 1).catch(() => {})
}

/**
 * When the server is stopped, moves the latest changes from the "-wal" file into the database, so that a copy of the
 * database file alone is complete.
 */
export function completeDataFileOnExit(dataFile: string): void {
  // SIGHUP: the terminal window was closed.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    // Not `once`: after Ctrl-C, npm may send a second signal, which would end the process before this function does.
    process.on(signal, () => {
      console.log()
      try {
        if (existsSync(dataFile))
          new Database(dataFile).execute('PRAGMA wal_checkpoint(TRUNCATE)')
      }
      catch (error) {
        console.error(`The latest changes stay in ${dataFile}-wal: ${(error as Error).message}`)
      }
      // Closing connections loses no data: the service saves a change before it sends the reply.
      process.exit(0)
    })
  }
}

export function startHttpServer(port: number, site: Hono | RequestListener, host: string, server = createServer()): Promise<Server> {
  server.on('request', site instanceof Hono ? getRequestListener(site.fetch) : site)
  return new Promise((resolve, reject) => server.once('error', reject).listen(port, host, () => resolve(server)))
}

const compressReply = compress({ encoding: 'gzip' })
/** Compressed files of the editions, by path and ETag. */
const compressedFiles = new Map<string, Promise<ArrayBuffer>>()

/**
 * Compresses each file only once, because a whole class may open the page at the same time. Keeps the compressed files
 * in memory, not in `dist`, because the build tools of Android refuse "main.js.gz" beside "main.js".
 */
const compressFileOnce: MiddlewareHandler = async (context, next) => {
  await compressReply(context, next)
  const { headers, body } = context.res
  if (!headers.has('Content-Encoding'))
    return
  const key = `${context.req.path} ${headers.get('ETag')}`
  if (compressedFiles.has(key))
    void body?.cancel()
  const file = await loadOnce(compressedFiles, key, () => context.res.arrayBuffer())
  context.res = new Response(file, context.res)
}

/** Creates the site with both built editions and the service. */
export function createProductionSite(trainingService: Hono): Hono {
  const app = new Hono()
  app.use(compress())
  app.get('/', context => context.redirect('/student/'))
  for (const edition of phoneEditions) {
    app.get(`/${edition}`, context => context.redirect(`/${edition}/`))
    app.use(`/${edition}/*`, compressFileOnce, etag(), serveStatic({
      root: 'dist',
      // Files in assets/ get a new name when their content changes, so browsers may keep them. For all other files,
      // browsers ask each time whether the file has changed.
      onFound(path, context) {
        const { mtimeMs, size } = statSync(path)
        context.header('ETag', `W/"${size}-${Math.round(mtimeMs)}"`)
        context.header('Cache-Control', context.req.path.includes('/assets/') ? 'max-age=31536000, immutable' : 'no-cache')
      },
    }))
  }
  return app.route('/', trainingService)
}

/** Creates a site that serves the source files with hot reload. The pages connect to `server` for the hot reload. */
async function createDevSite(service: Hono, server: Server): Promise<RequestListener> {
  const { createServer } = await import('vite')
  const servers = new Map<string, RequestListener>()
  for (const edition of phoneEditions) {
    const { middlewares } = await createServer({
      mode: edition,
      base: `/${edition}/`,
      cacheDir: `node_modules/.vite/${edition}`,
      // Allow only files that the pages need, because the data of the service is in the same folder.
      server: { middlewareMode: true, ws: { server }, fs: { allow: ['index.html', 'src', 'node_modules'] } },
    })
    servers.set(edition, middlewares)
  }
  const serviceListener = getRequestListener(service.fetch)
  return (request, response) => {
    const edition = request.url!.split('/')[1]!
    if (edition)
      (servers.get(edition) ?? serviceListener)(request, response)
    else
      response.writeHead(302, { location: '/student/' }).end()
  }
}
