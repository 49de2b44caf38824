/** Unit tests, browser tests and their browsers live in the schools' time, in which the service writes its dates. */
import process from 'node:process'

process.env.TZ = 'Asia/Shanghai'
