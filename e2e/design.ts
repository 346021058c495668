import { halden } from '~/backend/server/samples/sample'
import '~/tools/socket.mjs'
import { member } from '~/tools/testPeople'

type Box = { x: number; y: number; width: number; height: number; fill: string; [field: string]: unknown }

/** Makes a design of one page for one road, and gives back the address at which it opens. */
export async function newDesign(boxes: Box[], more: Record<string, unknown> = {}): Promise<string> {
  const client = await member('aiko')
  const elements = boxes.map((box, index) => ({ id: `box-${index + 1}`, type: 'rectangle', ...box }))
  const pages = [{ id: 'page', name: 'Page 1', width: 1000, height: 800, elements }]
  const body = { id: crypto.randomUUID(), workspace_id: halden, name: 'Shelf', pages, ...more }
  const { error } = await client.functions.invoke('projects-api', { body })
  if (error) throw error
  return `/create/editor?design=${body.id}`
}
