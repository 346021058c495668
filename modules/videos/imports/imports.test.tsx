import { expect, it } from 'vitest'
import { filmOfSequence, missingFiles } from './filmOfSequence'
import { matchMediaFile } from './matchMediaFile'
import { indexObjects, ticksPerSecond as second } from './premiereObjects'
import { readSequences } from './readSequences'
import { mapTransitionType, readTransitions } from './readTransitions'

const parse = (text: string) => new DOMParser().parseFromString(text, 'application/xml')

const item = (id: number, media: string, from: number, to: number) =>
  `<ClipItem ObjectID="${id}"><Name>${media}</Name><Start><Ticks>${from * second}</Ticks></Start>
   <End><Ticks>${to * second}</Ticks></End><Source ObjectRef="media-${id}"/></ClipItem>
   <Media ObjectID="media-${id}"><FilePath>D:\\films\\${media}</FilePath></Media>`

const project = parse(`<PremiereData><Sequence ObjectID="a"><Name>Fair</Name>
  <FrameRate><TimeBase>30</TimeBase><NTSCFlag>TRUE</NTSCFlag></FrameRate>
  <FrameSize><Horizontal>1080</Horizontal><Vertical>1920</Vertical></FrameSize>
  <VideoTracks><VideoTrack>${item(1, 'kiln.mp4', 0, 5)}${item(2, 'cups.mp4', 5, 8)}
    <Transition><Name>Film Dissolve</Name><Duration><Ticks>${second}</Ticks></Duration><CutPoint>${5 * second}</CutPoint></Transition>
  </VideoTrack></VideoTracks>
  <AudioTracks><AudioTrack>${item(3, 'song.mp3', 0, 8)}</AudioTrack></AudioTracks></Sequence></PremiereData>`)

it('brings tracks, cuts, dissolves and media along, and names what is missing', () => {
  const [sequence] = readSequences(project, indexObjects(project))
  if (!sequence) throw new Error('There is no sequence')
  expect(sequence).toMatchObject({ name: 'Fair', width: 1080, height: 1920, frameRate: 29.97 })
  expect(missingFiles(sequence, ['Kiln.mp4'])).toEqual(['cups.mp4', 'song.mp3'])
  const kiln = { storageKey: 'k', type: 'video' as const, name: 'Kiln', duration: 9000 }
  const film = filmOfSequence(sequence, 'Fair', new Map([['Kiln.mp4', kiln]]))
  expect(film.tracks.map(({ type, clips }) => [type, clips.length])).toEqual([
    ['audio', 1],
    ['video', 2],
  ])
  expect(film.tracks[1]?.clips).toMatchObject([
    { storageKey: 'k', startTime: 0, duration: 5000, transitions: { out: { type: 'dissolve', duration: 1000 } } },
    { startTime: 5000, duration: 3000, isSlot: true },
  ])
})

it('finds the span of a transition by its cut, and leaves out those without a length', () => {
  const track = parse(`<Track><Transition><Duration>301</Duration><CutPoint>1000</CutPoint></Transition>
    <Transition><Duration>0</Duration></Transition></Track>`).documentElement
  expect(readTransitions(track, new Map())).toMatchObject([{ startTicks: 850, endTicks: 1151, alignment: 'center' }])
  expect(['Dip to White', 'Push', 'Iris Box'].map(mapTransitionType)).toEqual(['fade', 'slide-left', 'fade'])
})

it.each([
  ['/a/Kiln.MOV', '', '1'],
  ['gone.mov', 'kiln.mov', '1'],
  ['kiln (2).mp4', '', '1'],
  ['other.mov', 'other', ''],
])('finds the file of %s', (media, clip, expected) => {
  expect(matchMediaFile(media, clip, new Map([['kiln.mov', '1']]))).toBe(expected)
})
