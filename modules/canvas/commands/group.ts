import { changeOf } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementMatrix, turnOf } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'
import { text } from '~/packages/core/text'
import { roundPlace } from './moveElements'

/** Connectors follow what they join, also into a group. */
const foundIn = (store: DesignStore, pageId: string, ids: string[]) =>
  (store.page(pageId)?.elements ?? []).filter(({ id, type }) => ids.includes(id) && type !== 'connector')

/** A group in the place of the uppermost element. Only what shares a container can be grouped. */
export function groupElements(store: DesignStore, pageId: string, ids: string[], groupId: string): Change | undefined {
  const members = foundIn(store, pageId, ids).filter(({ locked }) => !locked)
  const parentId = members[0]?.parentId
  const box = unionOf(members.map((member) => boxAfter(elementMatrix(member), member.width ?? 0, member.height ?? 0)))
  if (members.length < 2 || !box || members.some((member) => member.parentId !== parentId)) return undefined
  const group: CanvasElement = {
    id: groupId,
    type: 'group',
    name: 'Group',
    ...box,
    ...(parentId && { parentId }),
    children: members.map(({ id }) => id),
  }
  const changes = members.map((member) =>
    changeOf(member, { parentId: groupId, x: (member.x ?? 0) - box.x, y: (member.y ?? 0) - box.y }),
  )
  const elements = store.page(pageId)?.elements ?? []
  const atIndex = elements.findLastIndex(({ id }) => ids.includes(id)) + 1
  return {
    label: text('editor:history.group', 'Group'),
    actions: [{ type: 'GROUP_ELEMENTS', pageId, group, atIndex, changes }],
  }
}

/** A member as it lies on what the group lies on: its middle is carried along, its turn added to the group's. */
function released(group: CanvasElement, member: CanvasElement) {
  const { width = 0, height = 0, rotation = 0, scaleX = 1, scaleY = 1 } = member
  const own = elementMatrix(member)
  const middle = applyMatrix(elementMatrix(group), applyMatrix(own, { x: width / 2, y: height / 2 }))
  const { a, b, c, d } = turnOf(group)
  const isMirrored = a * d - b * c < 0
  const turned = (isMirrored ? -rotation : rotation) + (group.rotation ?? 0)
  return changeOf(member, {
    parentId: group.parentId,
    x: roundPlace(middle.x - width / 2),
    y: roundPlace(middle.y - height / 2),
    ...(turned !== rotation && { rotation: turned % 360 }),
    ...(group.scaleX === -1 && { scaleX: -scaleX }),
    ...(group.scaleY === -1 && { scaleY: -scaleY }),
    ...(group.opacity !== undefined && group.opacity < 1 && { opacity: (member.opacity ?? 1) * group.opacity }),
  })
}

export function ungroupElements(store: DesignStore, pageId: string, ids: string[]): Change {
  const groups = foundIn(store, pageId, ids).filter(({ type, locked }) => type === 'group' && !locked)
  const elements = store.page(pageId)?.elements ?? []
  return {
    label: groups.some(({ mask }) => mask)
      ? text('editor:history.releaseMask', 'Release mask')
      : text('editor:history.ungroup', 'Ungroup'),
    actions: groups.map((group) => ({
      type: 'UNGROUP_ELEMENTS',
      pageId,
      group,
      changes: elements.filter(({ parentId }) => parentId === group.id).map((member) => released(group, member)),
    })),
  }
}
