/*
 * Measures how long the list of a person's items takes to show its first row, and the longest task
 * while it does. Both use the same opening, which reports the time that the stage has taken.
 */
import { NavigationRouteContext } from '@react-navigation/native'
import type { Database } from '@/db/database'
import { PersonItemScreen } from '@/pages/person/list/PersonItemScreen'
import { bareRead } from './bare'
import { longestTask, type Measurement } from './measure'
import { inSight, onStage } from './stage'

/**
 * The stage draws its content under a route of its own. This context puts another in its place, so
 * that the screen finds the route name it is given here.
 */
const ROUTE = { key: 'bench-list', name: 'PersonItem' }
const ROW = '[data-testid="home-list-item"]'

const open = (database: Database): Promise<number> =>
  onStage(
    database,
    <NavigationRouteContext value={ROUTE}>
      <PersonItemScreen />
    </NavigationRouteContext>,
    () => inSight(ROW) !== null,
    (openingMs) => openingMs,
  )

export const WHOLE_LIST_MEASUREMENTS: Measurement[] = [
  { name: 'Whole list: first rows', run: open, bare: bareRead, most: 3 },
  {
    name: 'Whole list: longest task of the opening',
    run: (database) => longestTask(() => open(database)),
    most: 100,
    runs: 5,
  },
]
