/*
 * Checks the parts of the media layer that run without a real connection: who gets a place among
 * remote tracks, how session descriptions are rewritten, and how energy values become speaking and
 * same-room news. The tests of remote tracks share `meeting`, which puts a fake line under
 * `RemoteTracks` and writes each callback and each close into one log. A test acts, awaits `news`,
 * and compares the exact order of what was logged since the last look. The other tests feed pure
 * input and compare output, with time passed in as a number.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { RemoteTracks } from './RemoteTracks'
import {
  alignAnswerExtmapToOffer,
  normalizeExtmapIdsGlobally,
  stripExtmapKeepMid,
  stripSdpForCloudflare,
} from './sessionDescriptions'
import { createSameRoomDetector, nextSpeaking, silent } from './speaking'

afterEach(() => vi.useRealTimers())

/** A meeting seen by "me", where tracks arrive at once. */
function meeting(most: { cameras: number; voices: number }) {
  const log: string[] = []
  const remote = new RemoteTracks('me', most, {
    onTrack: (peer, kind, track) => log.push(`${track ? '+' : '-'}${peer}:${kind}`),
    onPeerLeft: (peer) => log.push(`${peer} left`),
  })
  const line = {
    // A name that starts with "late" gives a promise that never settles, so its place stays taken
    // by a pull under way. Other tracks arrive within the same turn.
    pull: ({ trackName }: { trackName: string }) =>
      trackName.startsWith('late') ? new Promise<never>(() => undefined) : Promise.resolve({} as MediaStreamTrack),
    close: (trackName: string) => log.push(`close ${trackName}`),
  }
  remote.useLine(line)
  // The session is the same for each publishing by one person unless a test gives another, which
  // stands for somebody who came back.
  const publish = (userId: string, kind: 'audio' | 'video' | 'screen', seq?: number, sessionId = `of ${userId}`) =>
    remote.handleTrackPublished({ userId, sessionId, trackName: `${userId}:${kind}`, kind, seq })
  const remove = (userId: string, kind: 'audio' | 'video' | 'screen', seq?: number) =>
    remote.handleTrackRemoved({ userId, trackName: `${userId}:${kind}`, kind, seq })
  // Lets pending promise callbacks run, then waits for a real timer, so that chains of several
  // steps are done too. `splice(0)` empties the log, so each expectation sees only what is new.
  const news = async () => {
    await Promise.resolve().then(() => undefined)
    await new Promise((resolve) => setTimeout(resolve))
    return log.splice(0)
  }
  return { remote, line, publish, remove, news }
}

it('fetches the cameras in view, and gives the place of one that is not to them', async () => {
  const { remote, publish, remove, news } = meeting({ cameras: 2, voices: 2 })
  for (const who of ['ann', 'bo', 'cy', 'dee']) publish(who, 'video')
  expect(await news()).toEqual(['+ann:video', '+bo:video'])
  // ann holds a place but is out of view, so it goes to cy. bo keeps a running picture, without a
  // close and a new pull.
  remote.setVisibleVideoPeers(['bo', 'cy'])
  expect(await news()).toEqual(['close ann:video', '-ann:video', '+cy:video'])
  // All places belong to people in view.
  remote.setVisibleVideoPeers(['bo', 'cy', 'dee'])
  expect(await news()).toEqual([])
  remove('cy', 'video')
  expect(await news()).toEqual(['close cy:video', '-cy:video', '+dee:video'])
  // With bo gone, only dee is in view and has a camera, so the second place goes back to ann, who
  // is out of view. An empty place is worse than an unseen picture.
  remote.cleanupPeer('bo')
  expect(await news()).toEqual(['close bo:video', '-bo:video', 'bo left', '+ann:video'])
})

it('hears whoever speaks, also when all places are taken by others', async () => {
  const { remote, publish, news } = meeting({ cameras: 1, voices: 2 })
  for (const who of ['ann', 'bo', 'cy']) publish(who, 'audio')
  await news()
  // ann and bo came first and hold both places. ann speaks and keeps hers, so cy takes that of bo,
  // who is silent.
  remote.handleSpeakingChanged('ann', true)
  remote.handleSpeakingChanged('cy', true)
  expect(await news()).toEqual(['close bo:audio', '-bo:audio', '+cy:audio'])
})

it('ignores late news of an earlier picture, and takes everything anew from whoever comes back', async () => {
  const { remote, line, publish, remove, news } = meeting({ cameras: 9, voices: 9 })
  publish('ann', 'video', 4)
  // Number 3 is older than the published 4, so this removal changes nothing. One's own track is
  // not pulled either, which leaves a single entry in the log.
  remove('ann', 'video', 3)
  publish('me', 'video', 1)
  expect(await news()).toEqual(['+ann:video'])
  publish('ann', 'video', 5, 'another session')
  expect(await news()).toEqual(['close ann:video', '-ann:video', '+ann:video'])
  // This person's own line was gone: the last picture stays until the next one is there.
  remote.useLine(line)
  expect(await news()).toEqual(['+ann:video'])
  // The number equals that of the current publishing, so this removal counts.
  remove('ann', 'video', 5)
  expect(await news()).toEqual(['close ann:video', '-ann:video'])
})

it('closes a picture that arrives after nobody wants it any more', async () => {
  const { publish, remove, news } = meeting({ cameras: 1, voices: 1 })
  // Takes the only place while its pull is pending, so ann has to wait. After the removal the line
  // is closed, but no "-late:video" is logged, since that track was never handed over.
  publish('late', 'video')
  publish('ann', 'video')
  remove('late', 'video')
  expect(await news()).toEqual(['close late:video', '+ann:video'])
})

const mid = 'urn:ietf:params:rtp-hdrext:sdes:mid'
const lines = (...all: string[]) => all.join('\n')

// Each row holds a name, a change, its input and the expected output. In the first, "time" asks
// for id 1, which "level" has, and gets 2, the lowest free one; the later "level" with 20 goes
// back to 1. In the third, the offer has no video part, so that part of the answer stays as it is,
// while "time" goes from the audio part because the offer lacks it there.
it.each([
  [
    'one id for each extension in all parts',
    normalizeExtmapIdsGlobally,
    lines('a=extmap:1 level', 'm=video', 'a=extmap:1/sendonly time', 'a=extmap:20 level'),
    lines('a=extmap:1 level', 'm=video', 'a=extmap:2/sendonly time', 'a=extmap:1 level'),
  ],
  [
    'the name of the part alone',
    stripExtmapKeepMid,
    lines(`a=extmap:4 ${mid}`, 'a=extmap:1 level', `a=extmap:9 ${mid}`),
    lines(`a=extmap:4 ${mid}`, `a=extmap:4 ${mid}`),
  ],
  [
    'the ids of the offer',
    (answer: string) => alignAnswerExtmapToOffer(lines('v=0', 'm=audio', 'a=extmap:3 level'), answer),
    lines('v=0', 'm=audio', 'a=extmap:1 level', 'a=extmap:2 time', 'm=video', 'a=extmap:2 time'),
    lines('v=0', 'm=audio', 'a=extmap:3 level', 'm=video', 'a=extmap:2 time'),
  ],
  [
    'only codecs that are forwarded',
    (offer: string) => stripSdpForCloudflare(offer).replaceAll('\r', ''),
    lines(
      'm=video 9 UDP/TLS/RTP/SAVPF 96 97 98 99',
      'a=rtpmap:96 VP8/90000',
      'a=rtcp-fb:96 nack',
      'a=rtpmap:97 rtx/90000',
      'a=fmtp:97 apt=96',
      'a=rtpmap:98 H264/90000',
      'a=rtpmap:99 rtx/90000',
      'a=fmtp:99 apt=98',
      'a=mid:1',
    ),
    lines(
      'm=video 9 UDP/TLS/RTP/SAVPF 96 97',
      'a=rtpmap:96 VP8/90000',
      'a=rtcp-fb:96 nack',
      'a=rtpmap:97 rtx/90000',
      'a=fmtp:97 apt=96',
      'a=mid:1',
    ),
  ],
])('writes descriptions with %s', (_, change, from, to) => {
  expect(change(from)).toBe(to)
})

it('takes words for speaking, and neither a click nor a breath between them', () => {
  const energies = [0, 90, 0, 0, 60, 60, 60, 0, 0, 0, 60, ...Array.from({ length: 12 }, () => 0)]
  let record = silent
  const heard = energies.map((avgEnergy, index) => {
    // The steps are 100 ms apart. The lone 90 lasts 0 ms and does not count; the run of 60 starts
    // at 10400 and reaches 200 ms at 10600, past the 150 needed, so the seventh mark is the first
    // "x". The last loud value is at 11000: 11800 still counts as speaking, 11900 is 900 ms later
    // and does not.
    record = nextSpeaking(record, { avgEnergy, now: 10_000 + index * 100 })
    return record.speaking ? 'x' : '.'
  })
  expect(heard.join('')).toBe('......xxxxxxxxxxxxx....')
})

it('finds out who hears the same as oneself, and not who talks in turns', () => {
  const found: string[] = []
  const detector = createSameRoomDetector('me', {
    onSameRoomDetected: (id) => found.push(`+${id}`),
    onSameRoomCleared: (id) => found.push(`-${id}`),
  })
  // Moves between 0 and 60. "near" is the same curve two steps late and half as loud, which the
  // comparison allows for; "far" runs at another speed.
  const voice = (at: number) => 30 + 30 * Math.sin(at / 3) * Math.cos(at / 7)
  // The detector needs 30 values before it compares and then 20 rounds in favour, so nothing can
  // be found before the 49th feed.
  for (let at = 0; at < 100; at++)
    detector.feed(
      new Map([
        ['me', voice(at)],
        ['near', voice(at - 2) / 2],
        ['far', voice(at * 1.7 + 50)],
      ]),
    )
  expect(found).toEqual(['+near'])
  detector.removePeer('near')
  expect(found).toEqual(['+near', '-near'])
})
