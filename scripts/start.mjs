import { install } from './install.mjs'

install()
console.log('Building …')
const { serve } = await import('./serve.mjs')
const server = await serve(Number(process.env.PORT) || undefined)
server.printUrls()
