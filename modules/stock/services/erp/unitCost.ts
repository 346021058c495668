/** What a piece costs now: by what lies in stock, else by its standard. */
export const unitCostOf = (item: { qty_on_hand: number; stock_value: number; standard_cost: number }): number =>
  item.qty_on_hand > 0 ? item.stock_value / item.qty_on_hand : item.standard_cost
