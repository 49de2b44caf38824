/** Sets the time zone of all tests to the time zone of the schools, because the service writes dates in it. */
import process from 'node:process'

process.env.TZ = 'Asia/Shanghai'
