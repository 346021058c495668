import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Huddle = {
  name: string
  in: string
  code: string
  at: [day: number, from: string, until: string]
  /** Who was inside, the first one from the beginning. */
  people: string[]
  isMissed?: boolean
}

const huddles: Huddle[] = [
  // About a kiln that was late.
  {
    name: 'Kiln huddle',
    in: 'kiln-room',
    code: 'kln-hddl-nne',
    at: [-1, '15:12', '15:21'],
    people: ['Bilal Khan', 'Tomas Novak'],
  },
  // Maya was on her way home.
  {
    name: 'Call of Freya',
    in: 'Freya Holm',
    code: 'fry-call-mya',
    at: [-6, '16:40', '16:41'],
    people: ['Freya Holm'],
    isMissed: true,
  },
]

function rowsOf({ name, in: channel, code, at: [day, from, until], people, isMissed }: Huddle, start: SampleStart) {
  const [id, meeting_id, message_id] = [sampleId(name), sampleId(`Room of ${name}`), sampleId(`Message of ${name}`)]
  const [started_at, ended_at] = [start.at(day, from), start.at(day, until)]
  const duration_secs = (Date.parse(ended_at) - Date.parse(started_at)) / 1000
  const place = { workspace_id: halden, channel_id: sampleId(`Chat ${channel}`) }
  const [first] = people.map(sampleId)
  return {
    meeting: {
      ...place,
      id: meeting_id,
      host_id: first,
      created_by: first,
      title: 'Huddle',
      meeting_code: code,
      status: 'ended',
      started_at,
      ended_at,
    },
    visits: people.map((person) => ({
      id: sampleId(`${person} in ${name}`),
      meeting_id,
      user_id: sampleId(person),
      display_name: person,
      role: 'participant',
      status: 'joined',
      joined_at: started_at,
      left_at: ended_at,
    })),
    message: {
      ...place,
      id: message_id,
      user_id: first,
      content: 'Huddle',
      content_type: 'system',
      attachments: [
        {
          id,
          kind: 'huddle',
          huddleId: id,
          status: 'ended',
          startedAt: started_at,
          endedAt: ended_at,
          durationSecs: duration_secs,
          isMissed,
        },
      ],
      created_at: started_at,
    },
    huddle: {
      ...place,
      id,
      meeting_id,
      message_id,
      started_by: first,
      started_at,
      ended_at,
      duration_secs,
      participant_ids: people.map(sampleId),
    },
  }
}

/** People who talked in a conversation, and one who called in vain. */
export default sample({
  rows(start) {
    const all = huddles.map((huddle) => rowsOf(huddle, start))
    return {
      meetings: all.map(({ meeting }) => meeting),
      video_meeting_participants: all.flatMap(({ visits }) => visits),
      chat_messages: all.map(({ message }) => message),
      chat_huddles: all.map(({ huddle }) => huddle),
    }
  },
})
