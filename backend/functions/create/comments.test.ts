import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam } from '~/tools/testPeople'

it('lets all who may open a project talk about it, each in their own name', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'auditor')
  const { owner, editor, auditor } = people
  const design_id = crypto.randomUUID()
  const design = { id: design_id, workspace_id, name: 'Autumn glazes' }
  await owner.client.from('workspace_design_projects').insert(design).throwOnError()
  const [id, other] = [crypto.randomUUID(), crypto.randomUUID()]
  const said = { id, workspace_id, design_id, content: 'A larger jar', user_id: editor.userId }
  const add = ({ client }: typeof owner, row: object) => client.from('design_comments').insert({ ...said, ...row })
  await add(editor, {}).throwOnError()
  for (const refused of [
    add(editor, { id: other, user_id: owner.userId }),
    add(auditor, { id: other }),
    add(await newPerson(), { id: other }),
  ]) {
    expect((await refused).error).toMatchObject({ code: '42501' })
  }

  const question = { id: other, user_id: auditor.userId, parent_id: id }
  await add(auditor, question).throwOnError()
  await auditor.client.from('design_comments').delete().eq('id', other).select().single().throwOnError()

  const mark = ({ client }: typeof owner) => client.rpc('mark_comment', { p_id: id, p_resolved: true })
  expect([(await mark(auditor)).data, (await mark(await newPerson())).data]).toEqual([false, false])
  expect((await mark(owner)).data).toBe(true)
  for (const { client } of [auditor, auditor, await newPerson()]) await client.rpc('read_comments', { p_ids: [id] })
  const { data: seen } = await auditor.client.from('design_comments').select('resolved, read_by')
  expect(seen).toEqual([{ resolved: true, read_by: [auditor.userId] }])

  const stranger = await newPerson()
  const naming = {
    workspace_id,
    entity_type: 'design',
    entity_id: design_id,
    entity_label: 'design',
    comment_id: id,
    comment_html: said.content,
    mentioned_user_ids: [owner.userId, stranger.userId],
    target_url: `/create/editor?design=${design_id}&comment=${id}`,
  }
  expect(await callFunction(editor.client, 'notify-comment-mentions', naming)).toEqual({
    told: 1,
    closed: [stranger.userId],
  })
})
