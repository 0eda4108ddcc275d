/** What a form takes unless it says more. More come from no phone, and would fill everybody's page. */
export const MOST_PICTURES = 9
