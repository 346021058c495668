import { captureMicrophone } from '~/modules/meetings/services/media/captureDevices'
import { readMediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { currentCall, followCall } from './callState'
import { joinCall, leaveCall, type OwnMedia } from './runningCall'

/** How long somebody stays in a huddle that all others have left. */
const aloneFor = 60_000

type Huddle = {
  channelId: string
  userId: string
  title: string
  /** Go on here, where this person talks in another window already. */
  isMoving?: boolean
  /** The microphone was refused, or there is none. They listen. */
  onSilent: () => void
  /** They were led out, since everybody else had gone. */
  onLeft: () => void
}

/** Talks in a conversation at once, without a door: opens its huddle, or joins the one that runs. */
export async function joinHuddle(huddle: Huddle): Promise<'joined' | 'elsewhere'> {
  const { channelId, title, isMoving, onSilent } = huddle
  const takeMedia = async (): Promise<OwnMedia> => {
    const isMuted = readMediaDevicePreferences().muteMicOnJoin
    const audio = await captureMicrophone().catch(() => undefined)
    if (audio) audio.enabled = !isMuted
    else onSilent()
    return { audio, isMuted }
  }
  const enter = async () => {
    const { meetingCode: code } = await callFunction('meeting-manager', { action: 'start-huddle', channelId })
    if (!code) throw new Error('The huddle has no room')
    return joinCall({ code, title, color: null, isGuest: false, channelId, isMoving, takeMedia })
  }
  // The last one may have left just now, which ended it.
  const outcome = await enter().catch(enter)
  if (outcome === 'joined') accompanyHuddle(huddle.userId, huddle.onLeft)
  return outcome
}

/** What goes with a huddle for as long as this person is in it. */
export function accompanyHuddle(userId: string, onLeft: () => void): void {
  void showInStatus(userId)
  leaveWhenAlone(onLeft)
}

/** Colleagues see beside the name that somebody talks. The database takes it back when they leave, however they do. */
async function showInStatus(userId: string): Promise<void> {
  if (!readMediaDevicePreferences().setStatusInHuddle) return
  const now = new Date().toISOString()
  // What somebody says of themselves stays.
  await backendClient
    .from('profiles')
    .update({ custom_status_emoji: '🎧', custom_status_text: 'In a huddle', custom_status_expires_at: null })
    .eq('user_id', userId)
    .or(`custom_status_text.is.null,custom_status_text.eq."",custom_status_expires_at.lt.${now}`)
}

/** Nobody sits in an empty huddle for an afternoon. Whoever waits for the first one may wait. */
function leaveWhenAlone(onLeft: () => void): void {
  const { code } = currentCall()
  let timer: ReturnType<typeof setTimeout> | undefined
  let wasWithOthers = false
  const stop = followCall(() => {
    const call = currentCall()
    if (call.code !== code) {
      clearTimeout(timer)
      return stop()
    }
    if (call.peers.length > 0) {
      wasWithOthers = true
      clearTimeout(timer)
      timer = undefined
    } else if (wasWithOthers && !timer) {
      timer = setTimeout(() => {
        if (!readMediaDevicePreferences().autoLeaveHuddle) return
        leaveCall()
        onLeft()
      }, aloneFor)
    }
  })
}
