import { useSearchParams } from 'react-router'
import { RoomGamePage } from '../online/pages/RoomGamePage'
import { placeIn } from './placeIn'

/** The page of the place that the address names. */
export function RoomPlace() {
  const place = placeIn(useSearchParams()[0])
  return place && <RoomGamePage {...place} />
}
