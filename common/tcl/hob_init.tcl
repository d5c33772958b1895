# Evaluated once at start-up, after the shell's packages were loaded.

# Whether the project has the revision. An empty name stands for the open project.
proc revision_exists_internal {project revision} {
    if {$project eq ""} {
        return [expr {$revision in [get_project_revisions]}]
    }
    return [expr {[project_exists $project] && $revision in [get_project_revisions $project]}]
}
