import { expect, it } from 'vitest'
import { parseFigmaUrl } from './parseFigmaUrl'

const key = 'aB3dE5gH7jK9mN1pQ3sT5v'

it.each([
  ['', { type: 'unknown' }],
  ['https://www.figma.com/', { type: 'unknown' }],
  ['https://example.com/design/aB3dE5gH7jK9mN1pQ3sT5v', { type: 'unknown' }],
  ['https://www.figma.com/files/team/123456789/Halden', { type: 'team', teamId: '123456789' }],
  ['123456789', { type: 'team', teamId: '123456789' }],
  ['https://www.figma.com/files/team/1/project/42/Shop', { type: 'project', projectId: '42' }],
  [key, { type: 'file', fileKey: key }],
  [
    ` https://www.figma.com/design/${key}/My-Brand-Kit?node-id=12-34&t=x `,
    { type: 'file', fileKey: key, fileName: 'My Brand Kit', nodeId: '12:34' },
  ],
  // Half typed.
  [`figma.com/file/${key}/Kj%C3%B8kken-%C3`, { type: 'file', fileKey: key, fileName: 'Kj%C3%B8kken %C3' }],
])('reads where %s leads', (link, found) => {
  expect(parseFigmaUrl(link)).toEqual(found)
})
