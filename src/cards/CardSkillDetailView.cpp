/*
 * Defines the component that shows one skill's name and description.
 */
#include "CardSkillDetailView.h"

DEFINE_COMPONENT(ovo::CardSkillDetailView)
