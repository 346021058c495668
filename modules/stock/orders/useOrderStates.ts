import { useLocation } from 'react-router'
import { orderStates, storedSellerStates, type OrderKind } from '~/shared/stock/erpStates'

/** How orders stand, in the words of the list that the person came from. */
export const useOrderStates = (kind: OrderKind) =>
  useLocation().pathname.startsWith('/customers') ? storedSellerStates : orderStates[kind]
