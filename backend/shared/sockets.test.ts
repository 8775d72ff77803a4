/*
 * Sends raw upgrade requests over TCP to a server that has no socket routes, and checks that an
 * address that can't be parsed gets 400 and that the same server then still answers 404 for an
 * unknown path.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { expect, test } from 'vitest'
import { serveSockets } from './sockets.ts'

test('an address that is none is refused, and the server goes on', async () => {
  const server = createServer().listen(0)
  serveSockets(server, {})
  for (const [address, answer] of [
    ['http://[', '400'],
    ['/sockets/none', '404'],
  ]) {
    const connection = connect((server.address() as AddressInfo).port)
    connection.write(`GET ${address} HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n`)
    const [reply] = await once(connection, 'data')
    expect(String(reply)).toContain(answer)
  }
  server.close()
})
