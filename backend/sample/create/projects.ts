import { countWords } from '~/packages/core/documents/countWords'
import { cobaltBottle, cobaltBottleFiles, cobaltBottlePicture } from './projects/cobaltBottle'
import { fairWall, fairWallFiles, fairWallPicture } from './projects/fairWall'
import { mugForHavn, mugForHavnFiles, mugForHavnPicture } from './projects/mugForHavn'
import { sources } from '~/backend/sample/documents/documents/sources'
import { haldenSite } from '~/backend/sample/websites/sites/haldenSite'
import { fairMail, kilnMail } from '~/backend/sample/websites/sites/mails'
import { glazeRecipes, launchComments, launchPlan } from './projects/contents'
import { homepage, kilnNews, letter, mail } from './projects/pictures'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Project = {
  name: string
  kind: string
  by: string
  daysAgo: number
  size?: [width: number, height: number]
  picture: string
  more?: object
}

const row =
  (start: SampleStart) =>
  ({ name, kind, by, daysAgo, size, picture, more }: Project) => ({
    id: sampleId(`${name}, ${kind}`),
    workspace_id: halden,
    name,
    project_type: kind,
    thumbnail_url: picture,
    canvas_width: size?.[0],
    canvas_height: size?.[1],
    created_by: sampleId(by),
    created_at: start.at(-daysAgo - 6, '11:05'),
    updated_at: start.at(-daysAgo, '13:30'),
    ...more,
  })

const written = (content: string) => ({
  content,
  word_count: countWords(content),
  page_settings: { size: 'a4', measurementUnit: 'cm' },
})

/** Page builders keep their content in one file each. */
const websiteFile = `${halden}/${sampleId('Halden Ceramics, website')}/website.json`
const mailFile = (name: string) => `${halden}/${sampleId(`${name}, newsletter`)}/email.json`

/** Its sources stand beside the text. */
const launchFile = `${halden}/${sampleId('Nordhem launch plan, document')}/launch.json`

const contentFile = (name: string, by: string, content: object) => ({
  bucket: 'design-content',
  name,
  type: 'application/json',
  content: JSON.stringify(content),
  by: sampleId(by),
})

/** Documents without a folder are seen by their author, and by whom they were shared with. */
const invitations = (document: string, by: string) =>
  [
    { user_id: sampleId('Maya Okafor'), email: 'maya@halden.example', role: 'editor' },
    ...['Studio', 'Sales', 'Shop'].map((group) => ({ group_id: sampleId(`Group ${group}`), role: 'editor' })),
  ].map((invited) => ({
    workspace_id: halden,
    design_id: sampleId(`${document}, document`),
    created_by: sampleId(by),
    ...invited,
  }))

/** What the team makes beside its designs. */
export default sample({
  rows: (start) => {
    const rows = (...projects: Project[]) => projects.map(row(start))
    return {
      workspace_document_projects: rows(
        {
          name: 'Nordhem launch plan',
          kind: 'document',
          by: 'Jonas Lind',
          daysAgo: 6,
          picture: letter('Nordhem launch plan', [236, 220, 180], [120, 204, 190, 160], [210, 232]),
          more: { ...written(launchPlan(start)), content: null, content_storage_key: launchFile },
        },
        {
          name: 'Glaze recipes',
          kind: 'document',
          by: 'Aiko Maeda',
          daysAgo: 22,
          picture: letter('Glaze recipes', [230, 150], [236, 236, 236, 236], [200, 170]),
          more: written(glazeRecipes),
        },
      ),
      design_comments: launchComments(start),
      canvas_design_collaborators: [
        ...invitations('Nordhem launch plan', 'Jonas Lind'),
        ...invitations('Glaze recipes', 'Aiko Maeda'),
      ],
      workspace_website_projects: rows({
        name: 'Halden Ceramics',
        kind: 'website',
        by: 'Oskar Nyman',
        daysAgo: 17,
        picture: homepage,
        more: { content_storage_key: websiteFile, current_version: 2 },
      }),
      workspace_newsletter_projects: rows(
        {
          name: 'Spring fair invitation',
          kind: 'newsletter',
          by: 'Priya Raman',
          daysAgo: 13,
          picture: mail,
          more: { content_storage_key: mailFile('Spring fair invitation') },
        },
        {
          name: 'Kiln news, June',
          kind: 'newsletter',
          by: 'Priya Raman',
          daysAgo: 15,
          picture: kilnNews,
          more: { content_storage_key: mailFile('Kiln news, June') },
        },
      ),
      workspace_photo_projects: rows(
        {
          name: 'Cobalt bottle',
          kind: 'photo',
          by: 'Freya Holm',
          daysAgo: 18,
          size: [6000, 4000],
          picture: cobaltBottlePicture,
          more: { project_type: 'design', product_mode: 'photo', content: cobaltBottle },
        },
        {
          name: 'Fair wall',
          kind: 'photo',
          by: 'Freya Holm',
          daysAgo: 20,
          size: [6000, 4000],
          picture: fairWallPicture,
          more: { project_type: 'design', product_mode: 'photo', content: fairWall },
        },
        {
          name: 'Mug for Havn',
          kind: 'photo',
          by: 'Freya Holm',
          daysAgo: 19,
          size: [3000, 2400],
          picture: mugForHavnPicture,
          more: { project_type: 'design', product_mode: 'photo', content: mugForHavn },
        },
      ),
    }
  },
  files: (start) => [
    {
      ...contentFile(launchFile, 'Jonas Lind', { content: launchPlan(start), references: { sources } }),
      bucket: 'document-bodies',
    },
    contentFile(websiteFile, 'Oskar Nyman', haldenSite),
    contentFile(mailFile('Spring fair invitation'), 'Priya Raman', fairMail),
    contentFile(mailFile('Kiln news, June'), 'Priya Raman', kilnMail),
    ...cobaltBottleFiles,
    ...fairWallFiles(),
    ...mugForHavnFiles,
  ],
})
