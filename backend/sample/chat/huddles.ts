import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const [bilal, tomas] = [sampleId('Bilal Khan'), sampleId('Tomas Novak')]
const channel_id = sampleId('Chat kiln-room')
const [id, meeting_id, message_id] = [
  sampleId('Kiln huddle'),
  sampleId('Room of the kiln huddle'),
  sampleId('Message of the kiln huddle'),
]

/** Two people talked about a kiln that was late, for nine minutes. */
export default sample({
  rows(start) {
    const [started_at, ended_at] = [start.at(-1, '15:12'), start.at(-1, '15:21')]
    const anchor = {
      id,
      kind: 'huddle',
      huddleId: id,
      status: 'ended',
      startedAt: started_at,
      endedAt: ended_at,
      durationSecs: 540,
    }
    return {
      meetings: [
        {
          id: meeting_id,
          workspace_id: halden,
          channel_id,
          host_id: bilal,
          created_by: bilal,
          title: 'Huddle',
          meeting_code: 'kln-hddl-nne',
          status: 'ended',
          started_at,
          ended_at,
        },
      ],
      chat_messages: [
        {
          id: message_id,
          workspace_id: halden,
          channel_id,
          user_id: bilal,
          content: 'Huddle',
          content_type: 'system',
          attachments: [anchor],
          created_at: started_at,
        },
      ],
      chat_huddles: [
        {
          id,
          workspace_id: halden,
          channel_id,
          meeting_id,
          message_id,
          started_by: bilal,
          started_at,
          ended_at,
          duration_secs: 540,
          participant_ids: [bilal, tomas],
        },
      ],
    }
  },
})
