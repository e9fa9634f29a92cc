/**
 * Supplies the choices for a ticket's row, seat, language and format, the values to start from,
 * and a helper that drops leading zeros, so '012' becomes '12' while '0' stays.
 */
const LETTERS = Array.from('ZYXWVUTSRQPONMLKJIHGFEDCBA')
const NUMBERS = Array.from({ length: 100 }, (_, i) => String(i + 1))

/**
 * Rows and seats share this one array of 126 options, so changing it in place would alter both.
 */
const PLACES = [...LETTERS, ...NUMBERS].map((value) => ({ value, label: value }))

export const seatList = { row: PLACES, seat: PLACES }

/** Stored as they stand. */
export const movieTypeList = {
  language: ['普通话', '中文', '国语', '粤语', '英语', '日语', '韩语', '原版', '其他'],
  type: [
    '2D',
    '3D',
    'IMAX2D',
    'IMAX3D',
    'CINITY2D',
    'CINITY3D',
    '杜比影院2D',
    '杜比影院3D',
    '中国巨幕2D',
    '中国巨幕3D',
    '其他',
  ],
}

export const DEFAULT_SEAT = { row: '1', seat: '1' }
export const DEFAULT_FORMAT = { language: '普通话', type: '2D' }

/** Printed seats may have zeros before them. */
export const plainNumber = (text: string): string => text.replace(/^0+(?=\d+$)/, '')
