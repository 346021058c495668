import { hasTooManyParts } from '~/backend/server/readText'
import { isObject } from '~/packages/db/isObject'

/** One message of the protocol. What belongs to no request has no references. */
export type Frame = { joinRef: string | null; ref: string | null; topic: string; event: string; payload: unknown }

/** What people send each other: JSON, or bytes as they are. */
export type Message = { event: string; payload: unknown }

/** Whoever sends many lists and objects would keep everybody waiting. */
const mostParts = 50_000

const pushKind = 3
const messageKind = 4
const bytesEncoding = 0

export function fieldsOf(value: unknown): Record<string, unknown> {
  return isObject(value) ? value : {}
}

function parse(text: Buffer): unknown {
  if (hasTooManyParts(text, mostParts)) throw new Error('A message holds too many parts')
  return JSON.parse(text.toString())
}

/** Throws when the frame is not of the protocol. */
export function readFrame(data: Buffer, isBinary: boolean): Frame {
  if (isBinary) return readPush(data)
  const frame = parse(data)
  if (!Array.isArray(frame)) throw new Error('A frame is a list')
  const [joinRef, ref, topic, event, payload] = frame
  if (typeof topic !== 'string' || typeof event !== 'string') throw new Error('A frame names its topic and event')
  return { joinRef, ref, topic, event, payload }
}

/** Five lengths and the encoding stand before the texts, then comes the message itself. */
function readPush(data: Buffer): Frame {
  if (data[0] !== pushKind || data.length < 7) throw new Error('Unknown kind of binary frame')
  let at = 7
  const [joinRef = '', ref = '', topic = '', event = ''] = Array.from(data.subarray(1, 6), (length) => {
    at += length
    return data.toString('latin1', at - length, at)
  })
  const rest = data.subarray(at)
  const payload: unknown = data[6] === bytesEncoding ? rest : parse(rest)
  return { joinRef: joinRef || null, ref: ref || null, topic, event: 'broadcast', payload: { event, payload } }
}

export function writeFrame({ joinRef, ref, topic, event, payload }: Frame): string {
  return JSON.stringify([joinRef, ref, topic, event, payload])
}

export function writeMessage(topic: string, { event, payload }: Message): string | Buffer {
  if (!(payload instanceof Uint8Array)) {
    return writeFrame({
      joinRef: null,
      ref: null,
      topic,
      event: 'broadcast',
      payload: { type: 'broadcast', event, payload },
    })
  }
  const texts = [topic, event].map((text) => Buffer.from(text))
  const lengths = texts.map((text) => text.length)
  return Buffer.concat([Buffer.from([messageKind, ...lengths, 0, bytesEncoding]), ...texts, payload])
}
