import { automationApp, AutomationProblem } from '~/backend/server/automations/automationApp'

export default automationApp({
  name: 'Notices',
  icon: 'bell',
  order: 50,
  actions: {
    notify: {
      name: 'Tell people',
      text: 'They see it in Catch Up',
      icon: 'bell',
      settings: [
        { key: 'assign_to', label: 'Whom', type: 'people', required: true },
        { key: 'title', label: 'Message', type: 'text', required: true },
        { key: 'message', label: 'More', type: 'long_text' },
      ],
      async run({ sql, workspaceId, personId, automation, pool, record, text }) {
        const people = [...new Set(pool.flatMap((one) => one.people))]
        if (people.length === 0) throw new AutomationProblem('nobody_there')
        await sql.query(
          `insert into notifications (user_id, workspace_id, source_user_id, type, title, message, related_entity_type, related_entity_id)
           select id, $2, $3, 'automation', $4, $5, $6, $7 from unnest($1::uuid[]) id`,
          [
            people,
            workspaceId,
            personId,
            text('title') || automation,
            text('message') || null,
            record?.kind ?? null,
            record?.id ?? null,
          ],
        )
        return undefined
      },
    },
  },
})
