type Pair = RTCStats & { localCandidateId?: string; remoteCandidateId?: string; selected?: boolean }
type Transport = RTCStats & { selectedCandidatePairId?: string }
type Candidate = RTCStats & { candidateType?: string }

/** Returns whether the audio of a connected call passes through a TURN server. */
export async function isCallRelayed(connection: RTCPeerConnection): Promise<boolean> {
  const stats = [...(await connection.getStats()).values()]
  const transport: Transport | undefined = stats.find(({ type }) => type === 'transport')
  // Chrome and Safari name the selected pair in `transport`. Firefox sets `selected` on the pair itself.
  const pair: Pair | undefined = stats.find(
    ({ id, type, selected }) => type === 'candidate-pair' && (selected || id === transport?.selectedCandidatePairId),
  )
  const ends = [pair?.localCandidateId, pair?.remoteCandidateId]
  return stats.some(({ id, candidateType }: Candidate) => candidateType === 'relay' && ends.includes(id))
}
