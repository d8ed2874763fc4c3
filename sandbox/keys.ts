import { models, relationsOf, type ModelName, type Relation } from '../api/relations'

export const lowerFirst = (name: string) => name[0]!.toLowerCase() + name.slice(1)

/** The field through which two records know each other. */
export function relationKey(owner: ModelName, name: string, relation: Relation): string {
  if ('key' in relation && relation.key) return relation.key
  return relation.kind === 'belongsTo' ? `${name}Id` : `${lowerFirst(owner)}Id`
}

/** Every field by which a record names another. */
export const keys = new Set(
  (Object.keys(models) as ModelName[]).flatMap((model) =>
    Object.entries(relationsOf(model)).map(([name, relation]) => relationKey(model, name, relation)),
  ),
)
