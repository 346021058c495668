import { useLocation } from 'react-router'
import type { OrderKind } from '~/shared/stock/erpStates'
import { orderListAt } from './orders'

/** The list of orders that the person came from. */
export const useOrderList = (kind: OrderKind) => orderListAt(kind, useLocation().pathname)
