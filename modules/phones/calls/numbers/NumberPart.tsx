/*
 * Looks up the number with the id `recordId` among the managed numbers of the workspace, shows it
 * as a heading above its settings, and goes back one page once it is removed.
 */
import { useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import type { PartProps } from '~/shared/nav/feature'
import { NumberConfig } from './NumberConfig'
import { managedNumbersQuery } from './numbersData'

/** A number on the pages of the voice agents, with all that is decided about it. */
export function NumberPart({ recordId }: PartProps) {
  const navigate = useNavigate()
  const { data: numbers } = useQuery(managedNumbersQuery(useWorkspaceId()))
  const number = numbers?.find(({ id }) => id === recordId)
  // Covers a list that is still loading as well as an id that is not in it.
  if (!number) return null
  return (
    <>
      <h2 className="heading px-4 pt-4 text-lg">
        <bdi>{formatPhoneForDisplay(number.phone_number)}</bdi>
      </h2>
      <NumberConfig key={number.id} number={number} onRemoved={() => void navigate(-1)} />
    </>
  )
}
