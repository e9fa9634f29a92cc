/** With the sign or the word for yuan, after the word "price", or with two decimals. */
const AMOUNT =
  /(?:[-−一]\s*)?(?:¥\s*\d{1,4}(?:\.\d{1,2})?|(?<![\d.:$£€])\d{1,4}(?:\.\d{1,2})?\s*元|(?<=价\s*[:：;；.]?\s*)\d{1,4}(?:\.\d{1,2})?|(?<![\d.:$£€])[1-9]\d{0,2}\.\d\d(?![\d.]))/g

/** Fees and discounts, whatever their name. */
const BESIDE_PRICE =
  /服务|(?<!消)费|优惠|[立满已]减|减免|券|红包|折扣|\d折|抵[扣用]|退[款票]|[立已共]省|积分|fee|charge|discount|coupon|voucher/i
/** "Including 3元服务费"; before another number it would be the name of that one. */
const FEE_BEHIND = /^\s*(?:服务费|手续费|优惠|红包|代金)(?!.*\d)/
const NAME = /票价|单价|售价|price/i
/** Of all tickets, with the fees or less a discount. */
const SUM = /付|合计|总|金额|原价|total|paid/i

/** The lowest is most surely the price of one ticket. */
function rankOf(name: string): number {
  if (NAME.test(name)) return 0
  return SUM.test(name) ? 2 : 1
}

export const hasPrice = (text: string): boolean => text.search(AMOUNT) >= 0

/** What the ticket itself costs. */
export function priceOf(rows: string[]): number | undefined {
  const prices = rows.flatMap((row) => {
    let end = 0
    return [...row.matchAll(AMOUNT)].flatMap(({ 0: match, index }) => {
      const name = row.slice(end, index)
      end = index + match.length
      const isOther =
        /^[-−一]/.test(match) || BESIDE_PRICE.test(name) || FEE_BEHIND.test(row.slice(end))
      const price = Number(/\d[\d.]*/.exec(match)?.[0])
      return price > 0 && !isOther ? [{ price, rank: rankOf(name) }] : []
    })
  })
  return prices.sort((a, b) => a.rank - b.rank)[0]?.price
}
