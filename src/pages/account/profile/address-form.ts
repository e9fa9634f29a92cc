/*
 * Turns a saved address, whose parts may be absent, into a form with every field set, and lists
 * the rules that the form must meet.
 */
import type { AddressInfo } from '@/types/server'
import { isPoneAvailable } from '@/utils/text'
import type { Rule } from '../forms'

type AddressForm = Required<AddressInfo>

/** The saved address as a form shows it. */
export const filledIn = ({
  name = '',
  phone = '',
  address = '',
  location = [],
}: AddressInfo): AddressForm => ({ name, phone, address, location })

/**
 * The order counts, as only the first broken rule is told: with all fields empty that is the name.
 */
export const addressRules = ({
  name,
  phone,
  address,
  location,
}: AddressForm): Rule<AddressForm>[] => [
  ['name', name === '', { fixed: '请输入姓名' }],
  ['phone', !isPoneAvailable(phone), { fixed: '请输入正确的电话号码' }],
  ['location', location.length === 0, { fixed: '请选择所在区域' }],
  ['address', address === '', { fixed: '请输入详细地址' }],
]
