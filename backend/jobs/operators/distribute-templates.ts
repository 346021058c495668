import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { templateSetsToHandOut } from '~/backend/functions/operators/templates/handout'
import type { TemplateHandout } from '~/packages/core/documents/templateHandout'

const payload = v.object({ id: v.string(), ...templateSetsToHandOut })

/** Adds to each workspace the built-in templates that it lacks, in its own style. What is there stays, so a second run adds nothing. */
export default job(payload, async ({ id, defaultSetId, templateSets }, { asService, finish }) => {
  const workspaces = await asService((sql) =>
    sql.query<{ id: string; name: string; style: string | null }>(
      `select id, name, settings ->> 'default_template_set' as style from workspaces where deleted_at is null order by created_at, id`,
    ),
  )
  const errors: TemplateHandout['errors'] = []
  const given = new Map(templateSets.map(({ name }) => [name, { name, templates: 0, workspaces: 0 }]))
  const usual = templateSets.find((set) => set.id === defaultSetId)!
  for (const [index, workspace] of workspaces.entries()) {
    const set = templateSets.find((one) => one.id === workspace.style) ?? usual
    const rows = set.templates.map(({ documentType, name, category, html }) => ({
      id: randomUUID(),
      name,
      description: `Default ${name.replace(`${set.name} `, '')} template using ${set.name} style`,
      document_type: documentType,
      category,
      template_set_id: set.id,
      html_content: html,
    }))
    try {
      // oxlint-disable-next-line no-await-in-loop -- each workspace by itself, so that one that fails holds up no other
      const added = await asService(async (sql) => {
        const [answer] = await sql.query<{ added: number }>('select add_system_templates($1, $2) as added', [
          workspace.id,
          JSON.stringify(rows),
        ])
        return answer?.added ?? 0
      })
      const counted = given.get(set.name)
      if (counted && added > 0) {
        counted.templates += added
        counted.workspaces += 1
      }
    } catch (error) {
      console.error(`[templates] ${workspace.id}`, error)
      const message = error instanceof Error ? error.message : String(error)
      errors.push({ workspaceId: workspace.id, name: workspace.name, message })
    }
    if (index % 10 === 9) {
      const progress = Math.round((99 * (index + 1)) / workspaces.length)
      // oxlint-disable-next-line no-await-in-loop
      await asService((sql) => sql.query('update background_jobs set progress = $2 where id = $1', [id, progress]))
    }
  }
  const sets = [...given.values()].filter(({ templates }) => templates > 0)
  const result: TemplateHandout = {
    templatesCreated: sets.reduce((sum, { templates }) => sum + templates, 0),
    workspacesUpdated: sets.reduce((sum, one) => sum + one.workspaces, 0),
    sets,
    errors,
  }
  await finish((sql) =>
    sql.query(`update background_jobs set status = 'done', progress = 100, result = $2 where id = $1`, [id, result]),
  )
})
