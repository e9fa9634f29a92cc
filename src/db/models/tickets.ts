import { RecordModel } from './record'

export class Tickets extends RecordModel<'tickets'> {
  readonly table = 'tickets'
}
