import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { fileUrl, upload } from './files'
import { ApiError, setUrlBase } from './http'

const received: { url?: string; body: string }[] = []
let status = 200
const server = createServer(async (request, response) => {
  const isFile = request.method === 'POST'
  let body = ''
  for await (const piece of request) body += piece
  if (isFile) received.push({ url: request.url, body })
  response.writeHead(isFile ? status : 204, { 'access-control-allow-origin': '*' }).end()
})
beforeAll(async () => {
  await new Promise<void>((ready) => server.listen(0, ready))
  setUrlBase(`http://localhost:${(server.address() as AddressInfo).port}/api`)
})
afterAll(() => server.close())

const photo = new File(['pixels'], 'IMG_0001.png')

test('a file is stored under the name given, with or without a token', async () => {
  await upload(photo, 'front ñ.png', { token: 'a+b' })
  await upload(photo, 'front.png', { token: null })
  expect(received.map(({ url }) => url)).toEqual([
    '/api/containers/dorurezizuzoruzado/upload?access_token=a%2Bb',
    '/api/containers/dorurezizuzoruzado/upload',
  ])
  expect(received[1]?.body).toMatch(/name="file"; filename="front.png"[^]*pixels/)
  expect(fileUrl('a b/#1.png')).toMatch(/\/download\/a%20b%2F%231\.png$/)
})

test('a file that did not arrive is an error, whatever the reason', async () => {
  status = 413
  await expect(upload(photo, 'big.png')).rejects.toMatchObject({ status: 413 })
  setUrlBase('http://localhost:1/api')
  const lost = await upload(photo, 'lost.png').catch((error: unknown) => error)
  expect(lost).toBeInstanceOf(ApiError)
  expect(lost).toMatchObject({ status: 0 })
})
