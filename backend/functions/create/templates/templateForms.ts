import * as v from 'valibot'
import { projectId, projectName } from '~/backend/functions/create/projects/projectRow'
import { templatePicture } from './templatePicture'

const short = v.pipe(v.string(), v.maxLength(200))

const details = {
  name: v.optional(projectName),
  title_en: v.optional(projectName),
  description: v.nullish(v.pipe(v.string(), v.maxLength(2000))),
  category: v.nullish(short),
  tags: v.optional(v.pipe(v.array(short), v.maxLength(50))),
  status: v.optional(v.picklist(['draft', 'published'])),
  thumbnail_data: templatePicture,
  /** What a project begins with that is made from the template. */
  content: v.optional(v.looseObject({})),
}

/** The page chooses the id, so that a request sent again finds what it has made. */
export const newTemplate = v.object({
  ...details,
  id: v.optional(projectId, () => crypto.randomUUID()),
  workspace_id: projectId,
  scope: v.optional(v.picklist(['tenant', 'master']), 'tenant'),
  // Other kinds have pages, and are made from their designs.
  project_type: v.literal('sheet'),
  content: v.looseObject({}),
})

export const changedTemplate = v.object(details)
export type TemplateDetails = v.InferOutput<typeof changedTemplate>
