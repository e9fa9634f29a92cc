/*
 * Sets up the one shared dayjs object with its plugins and Chinese as default locale; import it
 * from here, so that both are in place.
 */
import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import dayOfYear from 'dayjs/plugin/dayOfYear'
import localizedFormat from 'dayjs/plugin/localizedFormat'
import relativeTime from 'dayjs/plugin/relativeTime'

dayjs.extend(customParseFormat)
dayjs.extend(dayOfYear)
dayjs.extend(localizedFormat)
dayjs.extend(relativeTime)

// Dates read in Chinese whatever the app's language.
dayjs.locale('zh-cn')

export { dayjs }
