import { type ChildProcess, fork } from 'node:child_process'
import { oneInstance } from '~/backend/server/oneInstance'
import { programFile } from '~/backend/server/workAside'
import type { UnitTask } from './forwardingUnit'
import type { MediaAnswer, MediaCall, SessionDescription } from './mediaAnswer'

/** Where sound and pictures go through: the hosted service where this copy has an account, else a process of our own. */
type MediaUnit = {
  openSession: () => Promise<string>
  closeSession: (sessionId: string) => Promise<unknown>
  call: (call: MediaCall) => Promise<MediaAnswer>
  iceServers: { urls: string }[]
  /** For webinars, where many only watch. The hosted service has one of its own for that. */
  show?: (stage: string, presenters: string[]) => Promise<unknown>
  watch?: (stage: string, presenters: string[], offer: SessionDescription) => Promise<MediaAnswer>
}

const hostedAddress = 'https://rtc.live.cloudflare.com/v1/apps'

export function hostedUnit(appId: string, secret: string, address = hostedAddress): MediaUnit {
  async function ask(path: string, method: string, body?: object): Promise<MediaAnswer & { sessionId?: string }> {
    const answer = await fetch(`${address}/${appId}/sessions/${path}`, {
      method,
      headers: { authorization: `Bearer ${secret}`, 'content-type': 'application/json' },
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(15_000),
    })
    if (answer.status === 405 || answer.status === 410) return { staleSession: true }
    if (answer.status === 413) return { errorCode: 413 }
    return (await answer.json()) as MediaAnswer
  }
  return {
    async openSession() {
      const { sessionId, errorDescription } = await ask('new', 'POST')
      if (!sessionId) throw new Error(errorDescription ?? 'The media service opened no session')
      return sessionId
    },
    /** The session ends by itself when nobody is connected. Whoever was led out may stay connected: nothing more goes there, or comes. */
    async closeSession(sessionId) {
      try {
        const { tracks = [] } = await ask(sessionId, 'GET')
        const open = tracks.flatMap(({ mid }) => (mid ? [{ mid }] : []))
        if (open.length > 0) await ask(`${sessionId}/tracks/close`, 'PUT', { tracks: open, force: true })
      } catch (error) {
        console.error('[meetings] A session was not closed:', error instanceof Error ? error.message : error)
      }
    },
    call: ({ sessionId, path, body }) => ask(sessionId + path, path === '/tracks/new' ? 'POST' : 'PUT', body),
    iceServers: [{ urls: 'stun:stun.cloudflare.com:3478' }],
  }
}

let running: ChildProcess | undefined
let lastTask = 0
const waiting = new Map<number, { resolve: (told: unknown) => void; reject: (error: Error) => void }>()

function start(): ChildProcess {
  // What this process was started with is not for the other one.
  const unit = fork(programFile('forwardingUnit'), { stdio: ['ignore', 'inherit', 'inherit', 'ipc'], execArgv: [] })
  unit.on('message', ({ id, told }: { id: number; told: unknown }) => {
    waiting.get(id)?.resolve(told)
    waiting.delete(id)
  })
  // The next call starts another one; whoever was connected gets a new session there.
  const end = () => {
    if (running !== unit) return
    running = undefined
    for (const { reject } of waiting.values()) reject(new Error('The forwarding unit ended'))
    waiting.clear()
  }
  unit.once('exit', end)
  unit.once('disconnect', end)
  unit.on('error', (error) => console.error('[meetings]', error.message))
  // It never keeps a server alive that has nothing else to do.
  unit.unref()
  unit.channel?.unref()
  return unit
}

const onlyEnds = (task: UnitTask) => 'close' in task || ('stage' in task && !task.offer)

/** Has the process of this server do something. */
export async function performHere(task: UnitTask): Promise<unknown> {
  if (!running && onlyEnds(task)) return
  const unit = (running ??= start())
  const id = ++lastTask
  return new Promise((resolve, reject) => {
    waiting.set(id, { resolve, reject })
    unit.send({ id, task }, (error) => error && reject(error))
  })
}

type Asked = (task: UnitTask) => Promise<unknown> | undefined
const oldest = oneInstance('media unit', (): { ask: Asked } => ({ ask: () => undefined }))
/** All people of a meeting meet at one process, whichever of several servers they are at: that of the oldest one. */
export function shareUnit(ask: Asked): void {
  oldest.ask = ask
}

/** Has that process do something. */
export const ask = <Told>(task: UnitTask) => (oldest.ask(task) ?? performHere(task)) as Promise<Told>

const ownUnit: MediaUnit = {
  openSession: () => ask<string>({ open: true }),
  /** With a server that has stopped its sessions are gone, too: whoever hangs up has done so. */
  closeSession: (sessionId) =>
    ask({ close: sessionId }).catch((error: Error) =>
      console.error('[meetings] A session was not closed:', error.message),
    ),
  call: (call) => ask<MediaAnswer>({ call }),
  iceServers: [],
  show: (stage, presenters) => ask({ stage, presenters }),
  watch: (stage, presenters, offer) => ask<MediaAnswer>({ stage, presenters, offer }),
}

const { CLOUDFLARE_CALLS_APP: appId, CLOUDFLARE_CALLS_SECRET: secret, CLOUDFLARE_CALLS_ADDRESS: address } = process.env

export const mediaUnit: MediaUnit = appId && secret ? hostedUnit(appId, secret, address) : ownUnit
