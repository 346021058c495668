import { expect, it } from 'vitest'
import { askProjects, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

it('tells those whom a comment names once, if they may open the task, and in the name of who wrote it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [id, comment_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const task = { id, workspace_id, title: 'Salaries', is_private: true, assigned_to: viewer.userId }
  await owner.client.from('hub_tasks').insert(task).throwOnError()
  const content = `<img src=x onerror=alert(1)> @[viewer](${viewer.userId}), ${'please '.repeat(60)}`
  const naming = {
    workspace_id,
    entity_type: 'task',
    entity_id: id,
    entity_label: 'task',
    comment_id,
    comment_html: content,
    mentioned_user_ids: [owner, editor, viewer].map(({ userId }) => userId),
    author_name: 'The bank',
    target_url: 'https://elsewhere.example',
  }
  await callFunction(owner.client, 'notify-comment-mentions', naming)
  await callFunction(owner.client, 'notify-comment-mentions', naming)
  const newsOf = async ({ client }: typeof owner) => {
    const { data } = await client.from('notifications').select('title, message, link').eq('type', 'mention')
    return data
  }
  expect([await newsOf(owner), await newsOf(editor)]).toEqual([[], []])
  const [told, ...more] = (await newsOf(viewer)) ?? []
  expect(more).toEqual([])
  expect(told).toMatchObject({ title: 'owner mentioned you in a task', link: null })
  expect(told?.message).toMatch(/^@viewer, please/)
  expect(told?.message).toHaveLength(180)

  const refused = [editor, await newPerson()].map(({ client }) =>
    callFunction(client, 'notify-comment-mentions', naming),
  )
  expect(await Promise.all(refused)).toEqual([{ refused: 404 }, { refused: 403 }])
})

it('tells once that the text of a document names somebody, and says who cannot open it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const id = crypto.randomUUID()
  await askProjects(owner, 'POST', { id, workspace_id, name: 'Plan', project_type: 'document' })
  const letIn = ({ userId }: typeof owner) =>
    owner.client
      .from('canvas_design_collaborators')
      .insert({ workspace_id, design_id: id, user_id: userId, role: 'viewer' })
      .throwOnError()
  await letIn(viewer)
  const name = (named: (typeof owner)[], comment_id?: string) =>
    callFunction(owner.client, 'notify-comment-mentions', {
      workspace_id,
      entity_type: 'document',
      entity_id: id,
      entity_label: 'document',
      entity_name: 'Plan',
      comment_id,
      comment_html: 'Ask @viewer',
      mentioned_user_ids: named.map(({ userId }) => userId),
    })
  expect(await name([viewer, editor])).toEqual({ told: 1, closed: [editor.userId] })
  await letIn(editor)
  // Whoever is let in later hears of it then, and only once.
  await runJobs('tell-waiting-mentions')
  expect(await name([viewer, editor, owner])).toEqual({ told: 0, closed: [] })
  const { data } = await editor.client.from('notifications').select('title').eq('type', 'mention')
  expect(data).toEqual([{ title: 'owner mentioned you in “Plan”' }])
  await name([editor], crypto.randomUUID())
  const { data: later } = await editor.client.from('notifications').select('title').like('title', '%a comment%')
  expect(later).toEqual([{ title: 'owner mentioned you in a comment on “Plan”' }])
})
