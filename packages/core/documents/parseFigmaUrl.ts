import { unescaped } from '~/packages/core/unescaped'

export type FigmaLink =
  | { type: 'team'; teamId: string }
  | { type: 'project'; projectId: string }
  | { type: 'file'; fileKey: string; fileName?: string; nodeId?: string }
  | { type: 'unknown' }

const site = String.raw`^(?:https?:\/\/)?(?:[\w-]+\.)?figma\.com\/`
const team = new RegExp(`${site}(?:files\\/)?(?:\\d+\\/)?team\\/(\\d+)`, 'i')
const project = new RegExp(`${site}files\\/(?:\\d+\\/)?(?:team\\/\\d+\\/)?project\\/(\\d+)`, 'i')
const file = new RegExp(`${site}(?:file|design|proto|board|slides)\\/([\\da-z]{10,128})(?:\\/([^/?#]*))?`, 'i')

/** What a link leads to, or the bare id that stands in one. */
export function parseFigmaUrl(text: string): FigmaLink {
  const link = text.trim()
  const projectId = project.exec(link)?.[1]
  if (projectId) return { type: 'project', projectId }
  const teamId = team.exec(link)?.[1] ?? /^\d{6,}$/.exec(link)?.[0]
  if (teamId) return { type: 'team', teamId }
  const [, fileKey, name] = file.exec(link) ?? []
  if (fileKey) {
    const node = /[?&]node-id=([^&#]+)/i.exec(link)?.[1]
    return {
      type: 'file',
      fileKey,
      ...(name && { fileName: unescaped(name.replaceAll('-', ' ')) }),
      // In links a dash stands for the colon of the id.
      ...(node && { nodeId: unescaped(node).replace(/^(\d+)-(\d+)$/, '$1:$2') }),
    }
  }
  return /^[\da-z]{20,128}$/i.test(link) ? { type: 'file', fileKey: link } : { type: 'unknown' }
}
