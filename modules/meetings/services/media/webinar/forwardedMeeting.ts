/*
 * Carries the presenters of a webinar over one SFU connection and offers this as a MeetingObject.
 * Own tracks go out through send and withdraw, which keep the set of published kinds that describe
 * reports, and onPublished is called after both have touched it. What the others report comes in
 * through follow, which pulls or drops their tracks and emits the roster's events. Both directions
 * share the connection, and renew replaces it after a failure, so it has to be read anew at each
 * use instead of being held.
 */
import { askUnitAs } from '~/modules/meetings/services/media/askUnitAs'
import { captureCamera, captureMicrophone } from '~/modules/meetings/services/media/captureDevices'
import { type Mix, mixTracks } from '~/modules/meetings/services/media/mixTracks'
import { type MediaSession, SfuConnection } from '~/modules/meetings/services/media/SfuConnection'
import type { MeetingPresence, TrackKind } from '~/modules/meetings/services/media/signalling'
import type { MeetingObject, MeetingPeer } from './meetingObject'

type Options = {
  userId: string
  token: string
  session: MediaSession
  getNewSession: () => Promise<MediaSession>
  /** The others find the tracks by what presence says of them. */
  onPublished: () => void
}

/** Calls back whoever listens, by the name of what happened. */
function newEmitter<Events extends string, Payload>() {
  const listeners = new Map<Events, Set<(payload: Payload) => void>>()
  return {
    on(event: Events, listener: (payload: Payload) => void) {
      // A Set keeps a listener once, however often it is added for the same event.
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener))
    },
    removeAllListeners: () => listeners.clear(),
    emit: (event: Events, payload: Payload) => listeners.get(event)?.forEach((listener) => listener(payload)),
  }
}

const updates = { audio: 'audioUpdate', video: 'videoUpdate', screen: 'screenShareUpdate' } as const

/** The others who present, with what they send. */
function newRoster(getConnection: () => SfuConnection) {
  const peers = new Map<string, MeetingPeer>()
  /** By the name of the track: from which session it comes. */
  const pulled = new Map<string, string>()
  const rosterEvents = newEmitter<(typeof updates)[TrackKind] | 'participantJoined' | 'participantLeft', MeetingPeer>()
  // What follow was last given, so that pullAgain can repeat it over a new connection.
  let latest: MeetingPresence[] = []

  function show(peer: MeetingPeer, kind: TrackKind, track: MediaStreamTrack | undefined): void {
    if (kind === 'audio') Object.assign(peer, { audioTrack: track, audioEnabled: Boolean(track) })
    if (kind === 'video') Object.assign(peer, { videoTrack: track, videoEnabled: Boolean(track) })
    // There is no sound among these tracks: that of a film arrives within the audio track of its
    // presenter, see sendSound.
    if (kind === 'screen')
      Object.assign(peer, { screenShareTracks: { video: track }, screenShareEnabled: Boolean(track) })
    rosterEvents.emit(updates[kind], peer)
  }

  /** Fetches what the others send now, and lets go of what they do not. */
  async function follow(presences: MeetingPresence[]): Promise<void> {
    latest = presences
    for (const peer of peers.values()) {
      if (presences.some((one) => one.userId === peer.id)) continue
      // A Map may lose entries while it is walked through, here and in the loop over names. The
      // colon matters: 'ana:' takes 'ana:audio' along and leaves 'anabel:audio' alone.
      peers.delete(peer.id)
      for (const name of pulled.keys()) if (name.startsWith(`${peer.id}:`)) pulled.delete(name)
      rosterEvents.emit('participantLeft', peer)
    }
    // People are handled side by side, so a slow track holds up the later kinds of its own person
    // and nobody else's.
    await Promise.all(
      presences.map(async ({ userId: id, sessionId, tracks }) => {
        const known = peers.get(id)
        const peer: MeetingPeer = known ?? { id, audioEnabled: false, videoEnabled: false, screenShareEnabled: false }
        if (!known) {
          peers.set(id, peer)
          rosterEvents.emit('participantJoined', peer)
        }
        for (const kind of ['audio', 'video', 'screen'] as const) {
          const trackName = `${id}:${kind}`
          const isSent = tracks.some((one) => one.trackName === trackName)
          // A changed session counts as a new track: 'ana:video' pulled from session s1 is left
          // alone while presence says s1, and is pulled again once it says s2.
          if (isSent && pulled.get(trackName) !== sessionId) {
            // Noted before the wait, so that another follow in the meantime does not pull the same
            // track twice. If the pull fails the note is removed, and the next follow tries again.
            pulled.set(trackName, sessionId)
            const track = await getConnection()
              .pullTrackFromCloudflare(trackName, sessionId)
              .catch(() => undefined)
            if (track) show(peer, kind, track)
            else pulled.delete(trackName)
          } else if (!isSent && pulled.delete(trackName)) {
            // Reached only for a track that had been pulled, as delete returns false for the
            // others.
            show(peer, kind, undefined)
            void getConnection().closeRemoteTrack(trackName)
          }
        }
      }),
    )
  }

  return {
    roster: { ...rosterEvents, toArray: () => [...peers.values()] },
    follow,
    pullAgain() {
      // With no notes left, follow fetches whatever is sent once more. The peers stay known, so
      // nobody is announced as joined a second time.
      pulled.clear()
      return follow(latest)
    },
  }
}

/** The meeting of a webinar without a hosted service: it goes through the forwarding unit of all other calls. */
export function openForwardedMeeting({ userId, token, session, getNewSession, onPublished }: Options) {
  // The tracks in hand, sent or not. Under audio stands the voice alone, never the mix, so audio
  // can be published while this entry is empty and only a film is heard.
  const own: { [kind in TrackKind]?: MediaStreamTrack } = {}
  const published = new Set<TrackKind>()
  const selfEvents = newEmitter<(typeof updates)[TrackKind], unknown>()
  const metaEvents = newEmitter<'mediaConnectionUpdate', { state: string }>()
  /** Of what is shared, heard also while its presenter is muted. */
  let filmSound: MediaStreamTrack | undefined
  let mix: Mix | undefined
  let connection = connect(session)
  let isOver = false
  const { roster, follow, pullAgain } = newRoster(() => connection)

  function connect(next: MediaSession): SfuConnection {
    const made = new SfuConnection(next, askUnitAs(token))
    made.pc.onconnectionstatechange = () => {
      // A connection that was replaced may still report its state. Without this check its late
      // failure would set off another renewal.
      if (made !== connection) return
      metaEvents.emit('mediaConnectionUpdate', { state: made.pc.connectionState })
      if (made.pc.connectionState === 'failed') void renew().catch(() => undefined)
    }
    return made
  }

  /** Everything once more, by a new session. */
  async function renew(): Promise<void> {
    const next = await getNewSession()
    // The meeting may have been left while the session was on its way. A connection made now would
    // have nobody to close it.
    if (isOver) return
    connection.close()
    // Nothing has gone out by the new session yet, so describe must name no track until send has
    // pushed it again.
    published.clear()
    connection = connect(next)
    const { video, screen } = own
    await sendSound()
    if (video) await send('video', video)
    if (screen) await send('screen', screen)
    await pullAgain()
  }

  /** The voice of who presents, the sound of their film, or both. */
  async function sendSound(): Promise<void> {
    const former = mix
    // With voice and film the mix is sent, with one of them that track itself, with neither the
    // audio is withdrawn. When a film ends beside a voice, the plain voice takes the place of the
    // mix.
    mix = own.audio && filmSound ? mixTracks([own.audio, filmSound]) : undefined
    const sound = mix?.track ?? own.audio ?? filmSound
    if (sound) await send('audio', sound)
    else withdraw('audio')
    // Ended only after the new sound was pushed, as the former mix is what the others hear until
    // then.
    former?.end()
  }

  async function send(kind: TrackKind, track: MediaStreamTrack): Promise<void> {
    // Presence must not name a track before it is there to be pulled. If the push fails, the error
    // goes to the caller and the kind is not added.
    await connection.pushTrackToCloudflare(track, `${userId}:${kind}`)
    published.add(kind)
    selfEvents.emit(updates[kind], undefined)
    onPublished()
  }

  function withdraw(kind: TrackKind): void {
    // Calling stop fires no 'ended' event, so the listeners set in enableVideo and
    // enableScreenShare do not lead back here.
    own[kind]?.stop()
    delete own[kind]
    selfEvents.emit(updates[kind], undefined)
    // A kind that was never pushed has nothing to close and changes nothing in presence.
    if (!published.delete(kind)) return
    onPublished()
    void connection.closeTrackOnCloudflare(`${userId}:${kind}`)
  }

  function endScreen(): void {
    withdraw('screen')
    if (!filmSound) return
    filmSound.stop()
    filmSound = undefined
    // Without the film's sound this falls back to the voice, or withdraws the audio if there is
    // none.
    void sendSound().catch(() => undefined)
  }

  const meeting: MeetingObject = {
    self: {
      ...selfEvents,
      get audioEnabled() {
        // False while muted although the track is still there, as disableAudio only switches it
        // off.
        return own.audio?.enabled ?? false
      },
      get audioTrack() {
        return own.audio
      },
      get videoEnabled() {
        return Boolean(own.video)
      },
      get videoTrack() {
        return own.video
      },
      get screenShareEnabled() {
        return Boolean(own.screen)
      },
      get screenShareTracks() {
        return { video: own.screen }
      },
      async enableAudio(track) {
        // A given track comes first, then the one in hand, so that unmuting does not ask for the
        // microphone again.
        const sound = track ?? own.audio ?? (await captureMicrophone())
        sound.enabled = true
        // A stopped track cannot be started again, so the one that is about to be sent must be
        // spared.
        if (own.audio !== sound) own.audio?.stop()
        own.audio = sound
        await sendSound()
      },
      disableAudio() {
        // The track stays published and carries silence. In a mix only the voice falls silent, and
        // the film is still heard.
        if (own.audio) own.audio.enabled = false
        selfEvents.emit('audioUpdate', undefined)
      },
      async enableVideo(track) {
        const picture = track ?? (await captureCamera())
        if (own.video !== picture) own.video?.stop()
        // The comparison keeps the end of a replaced picture from withdrawing its successor.
        picture.addEventListener('ended', () => own.video === picture && withdraw('video'))
        own.video = picture
        await send('video', picture)
      },
      disableVideo: () => withdraw('video'),
      async enableScreenShare() {
        // Whoever closes the browser's question shares nothing.
        const stream = await navigator.mediaDevices
          .getDisplayMedia({ video: { frameRate: { max: 15 } }, audio: true })
          .catch(() => undefined)
        const [track] = stream?.getVideoTracks() ?? []
        if (!track) return
        track.addEventListener('ended', () => own.screen === track && endScreen())
        own.screen = track
        await send('screen', track)
        // The browser may share a picture without sound even though sound was asked for. Then the
        // audio stays as it was.
        filmSound = stream?.getAudioTracks()[0]
        if (filmSound) await sendSound()
      },
      disableScreenShare: endScreen,
      setDevice: () => Promise.resolve(),
    },
    participants: { joined: roster, active: roster, removeAllListeners: roster.removeAllListeners },
    meta: metaEvents,
    // The connection is made as soon as the meeting is opened, so there is only something to do if
    // it has failed since.
    join: () => (connection.pc.connectionState === 'failed' ? renew() : Promise.resolve()),
    leave() {
      // Set first, for a renew that is still waiting for its session.
      isOver = true
      for (const track of Object.values(own)) track.stop()
      filmSound?.stop()
      mix?.end()
      connection.close()
      return Promise.resolve()
    },
  }
  return {
    meeting,
    follow,
    /** What presence says of this person's tracks. */
    describe: (): Pick<MeetingPresence, 'sessionId' | 'tracks'> => ({
      sessionId: connection.sessionId,
      tracks: [...published].map((kind) => ({ trackName: `${userId}:${kind}`, kind })),
    }),
  }
}

export type ForwardedMeeting = ReturnType<typeof openForwardedMeeting>
