/*
 * Tests how RealtimeKitMediaClient treats its meeting, its channel and the tracks of this person,
 * with fakes in place of all three. Each test builds a client with newClient, starts to join, and
 * then plays the channel's part by telling a status, since the join is only awaited after that.
 * The timers are fake, so the waits between attempts take no real time.
 */
import type { RealtimeChannel } from '@supabase/realtime-js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { MeetingObject } from './meetingObject'
import { RealtimeKitMediaClient } from './RealtimeKitMediaClient'

// The tracks here are plain objects without any sound to measure, so measuring is replaced by a
// function that hands back an empty stop.
vi.mock('~/modules/meetings/services/media/speaking', async (load) => ({
  ...(await load<object>()),
  measureEnergy: () => () => undefined,
}))

const newTrack = (kind: string) =>
  ({ kind, readyState: 'live', stop: vi.fn(), enabled: true }) as unknown as MediaStreamTrack

const chosen = newTrack('audio')
// Vitest moves this call above the imports. That works because chosen is read only when a
// microphone is asked for, long after it was set.
vi.mock('~/modules/meetings/services/media/captureDevices', () => ({
  captureMicrophone: () => Promise.resolve(chosen),
}))

const emitter = () => ({ on: vi.fn(), removeAllListeners: vi.fn() })

function newMeeting() {
  const roster = { ...emitter(), toArray: () => [] }
  const self = {
    ...emitter(),
    audioEnabled: false,
    videoEnabled: false,
    screenShareEnabled: false,
    enableAudio: vi.fn(() => Promise.resolve()),
    disableAudio: vi.fn(),
    enableVideo: vi.fn(() => Promise.resolve()),
    disableVideo: vi.fn(),
    enableScreenShare: vi.fn(() => Promise.resolve()),
    disableScreenShare: vi.fn(),
    setDevice: vi.fn(() => Promise.resolve()),
  }
  const meeting: MeetingObject = {
    self,
    participants: { joined: roster, active: roster, removeAllListeners: vi.fn() },
    meta: emitter(),
    join: () => Promise.resolve(),
    leave: vi.fn(() => Promise.resolve()),
  }
  return { meeting, self }
}

function newClient(defaultVideo = true) {
  const { meeting, self } = newMeeting()
  // One entry for each subscription, in order. Its length shows that the client has subscribed,
  // and the last entry belongs to the newest channel.
  const tellStatus: ((status: string) => void)[] = []
  const openChannel = vi.fn(() => {
    const channel = {
      state: 'joining',
      on: () => channel,
      subscribe: (tell: (status: string) => void) => void tellStatus.push(tell),
    }
    return channel as unknown as RealtimeChannel
  })
  const client = new RealtimeKitMediaClient({
    userId: 'maya',
    displayName: 'Maya',
    userRole: 'host',
    tellMuted: () => undefined,
    callbacks: new Proxy({}, { get: () => () => undefined }) as never,
    openMeeting: () => Promise.resolve(meeting),
    openChannel,
    closeChannel: () => undefined,
    defaultVideo,
  })
  const join = async () => {
    const joining = client.join({ sessionId: 'one', iceServers: [] })
    await vi.waitFor(() => expect(tellStatus).toHaveLength(1))
    // The promise is wrapped in an object because awaiting it here would block: the status that
    // lets it go on is told by the test afterwards. Looking up the last entry at each call lets
    // the same tell reach channels that are opened later.
    return { joining, tell: (status: string) => tellStatus.at(-1)?.(status) }
  }
  return { client, self, openChannel, join }
}

// The fake clock also moves along with real time, so that waiting does not stand still. Tests
// therefore need some room around exact moments.
beforeEach(() => void vi.useFakeTimers({ shouldAdvanceTime: true }))
afterEach(() => void vi.useRealTimers())

it('sends neither sound of somebody muted, nor a picture that nobody asked for', async () => {
  const { client, self, join } = newClient(false)
  const [audio, video] = [newTrack('audio'), newTrack('video')]
  Object.assign(client.local, { audio, video })
  client.isMuted = true
  const { joining, tell } = await join()
  tell('SUBSCRIBED')
  await joining
  expect(audio.stop).toHaveBeenCalled()
  expect(video.stop).toHaveBeenCalled()
  expect(self.enableAudio).not.toHaveBeenCalled()
  expect(self.enableVideo).not.toHaveBeenCalled()
})

it('goes on without a channel, and tries for it five times, each time later', async () => {
  vi.spyOn(console, 'error').mockReturnValue(undefined)
  const { client, openChannel, join } = newClient()
  const { joining, tell } = await join()
  // The join must still succeed, although the channel reports an error.
  tell('CHANNEL_ERROR')
  await joining
  // For the wait of 2000 the clock goes to 1500, where there is still one channel, and then to
  // 2100, where there are two. The failure told next starts the following wait.
  for (const [index, wait] of [2000, 4000, 8000, 16_000, 30_000].entries()) {
    await vi.advanceTimersByTimeAsync(wait - 500)
    expect(openChannel).toHaveBeenCalledTimes(index + 1)
    await vi.advanceTimersByTimeAsync(600)
    expect(openChannel).toHaveBeenCalledTimes(index + 2)
    tell('TIMED_OUT')
  }
  await vi.advanceTimersByTimeAsync(60_000)
  // The first channel and five more attempts. Even another minute brings no seventh.
  expect(openChannel).toHaveBeenCalledTimes(6)
  client.leave()
})

it('says that nobody shared a screen whose question was closed', async () => {
  vi.spyOn(console, 'warn').mockReturnValue(undefined)
  const { client, join } = newClient()
  await expect(client.startScreenShare()).rejects.toThrow('Not joined')
  const { joining, tell } = await join()
  tell('SUBSCRIBED')
  await joining
  // The fake enableScreenShare resolves but leaves screenShareEnabled false, just as when the
  // browser's question is closed.
  await expect(client.startScreenShare()).rejects.toMatchObject({
    name: 'NotAllowedError',
    message: 'Screen share was cancelled or blocked',
  })
  client.leave()
})

it('keeps a microphone back that somebody chooses while muted, and turns it off with the sound', async () => {
  const { client, self, join } = newClient()
  const { joining, tell } = await join()
  tell('SUBSCRIBED')
  await joining
  client.isMuted = true
  // Forgets any calls made while joining, so that the count below covers the switch alone.
  self.enableAudio.mockClear()
  await client.switchAudioDevice('headset')
  expect([chosen.enabled, self.enableAudio.mock.calls.length]).toEqual([false, 0])
  // The result is the new state of isMuted, so false means that the sound is on again.
  expect(client.toggleMute()).toBe(false)
  expect(self.enableAudio).toHaveBeenCalledWith(chosen)
  expect(chosen.enabled).toBe(true)
  client.silence(true)
  expect(client.isMuted).toBe(true)
  client.leave()
})
