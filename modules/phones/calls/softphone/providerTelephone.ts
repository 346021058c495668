import type { Call, Device } from '@twilio/voice-sdk'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Telephone, TelephoneEvents } from './telephone'

/** Telephone calls through the provider of this copy. Its client comes with the first call. */
export function openProviderTelephone({ onNews }: TelephoneEvents): Telephone {
  /** Each account has its own. */
  const devices = new Map<string | null, Device>()
  let running: Call | undefined
  /** Also once its line is cut: the backend may hear of the end later than this page. */
  let latest: string | undefined

  async function refresh(callId = latest): Promise<void> {
    if (!callId) return
    const found = backendClient.from('hub_communication_logs').select('status, duration_seconds, answered_at')
    const { data: row } = await found.eq('id', callId).maybeSingle()
    if (!row?.status) return
    const talked = row.answered_at ? Math.round((Date.now() - Date.parse(row.answered_at)) / 1000) : null
    onNews({ callId, status: row.status, seconds: row.duration_seconds ?? talked, isRecorded: false })
  }

  async function decline(callId: string): Promise<void> {
    await callFunction('telecom-call', { action: 'decline', callId })
  }

  async function connect(callId: string, workspaceId: string): Promise<void> {
    const [{ Device: VoiceDevice }, { pass, account }] = await Promise.all([
      import('@twilio/voice-sdk'),
      // Each call has a new one: they last an hour.
      callFunction('telecom-voice-token', { workspaceId, callId }),
    ])
    if (!pass) throw new Error('No phone number assigned')
    const known = devices.get(account)
    known?.updateToken(pass)
    const device = known ?? new VoiceDevice(pass)
    devices.set(account, device)
    const call = await device.connect({ params: { callId } })
    running = call
    latest = callId
    const end = () => {
      if (running === call) running = undefined
      void refresh(callId)
    }
    call.on('disconnect', end)
    call.on('cancel', end)
    call.on('error', end)
  }

  const putThrough = (callId: string, workspaceId: string) =>
    connect(callId, workspaceId).catch(async (error: unknown) => {
      // The provider never heard of it, and will not end it.
      await decline(callId).catch(() => undefined)
      throw error
    })

  return {
    async call({ to, ...request }) {
      const { number, contactId } = await callFunction('telecom-call', { action: 'call', to, ...request }, 'begun')
      await putThrough(request.callId, request.workspaceId)
      return { number, contactId }
    },
    async answer(callId, workspaceId) {
      await callFunction('telecom-call', { action: 'answer', callId }, 'begun')
      await putThrough(callId, workspaceId)
      await refresh(callId)
    },
    decline,
    mute: (isMuted) => running?.mute(isMuted),
    key: (key) => running?.sendDigits(key),
    async hangUp() {
      running?.disconnect()
      if (latest) await decline(latest)
    },
    // Its client ends the call with the page.
    leave: () => undefined,
    goOn: () => Promise.reject(new Error('The provider has ended this call')),
    refresh: () => void refresh(),
  }
}
