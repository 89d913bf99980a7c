import { install } from './install.mjs'

// A signal that ends npm ends its shell, which doesn't pass it on to this process.
const parent = process.ppid
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === parent || process.exit(), 500).unref()

install()
console.log('Building …')
const { serve } = await import('./serve.mjs')
const server = await serve({ port: Number(process.env.PORT) || undefined, host: process.argv.includes('--host') })
server.printUrls()
